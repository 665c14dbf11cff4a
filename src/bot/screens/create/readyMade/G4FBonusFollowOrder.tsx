import { useParams } from '@/base/route/useParams';
import { PresetGridLoader } from './RankedGridPage';

/** Page for copying a futures grid with a bonus as the investment. */
export default function G4FBonusFollowOrder() {
  const { hmOrderId: id = '', hmOrderType: type = '' } = useParams('G4FBonusFollowOrder') ?? {};
  // The form for `copy_trade` accepts only bonuses, not the user's own money.
  return <PresetGridLoader key={id} bot={{ id, type }} copyType="copy_trade" from="copy" />;
}
