import { useIsLogin } from '@/account/state/accountHooks';
import { usePageActive } from '@/base/activity/usePageActive';
import { navigate } from '@/base/route/navigation';
import { useStr } from '@/base/texts/translate';
import type { PublishedBot } from '@/bot/published/publishedBot';
import { presetFormOf } from '@/bot/screens/create/readyMade/presetFormOf';
import { LinkRow } from '@/component/row/LinkRow';
import { INVEST_COIN, useBonusesFor } from '@/rewards/bonuses/bonuses';

interface Props {
  bot: PublishedBot;
  /** Minimum investment of a copy. Undefined while loading. */
  minAmount?: string;
}

/** Shown for futures grids: link to pay for the copy with a bonus, if the user has one that is large enough. */
export const BonusCopyLink = ({ bot: { id, type, coin, order }, minAmount }: Props) => {
  const st = useStr();
  const isActive = usePageActive();
  const isSignedIn = useIsLogin();
  // A bonus pays for a new grid with the leader's settings, so these have to be visible.
  const isEligible = coin === INVEST_COIN && presetFormOf(order) !== undefined;
  const { bonuses = [] } = useBonusesFor('future_grid', isActive && isSignedIn && isEligible);
  const canPay =
    minAmount !== undefined && bonuses.some(({ bonus_amount }) => Number(bonus_amount) >= Number(minAmount));
  if (!isEligible || !canPay) return null;
  return (
    <LinkRow
      text={st('copy_with_bonus')}
      onPress={() => navigate('G4FBonusFollowOrder', { hmOrderId: id, hmOrderType: type })}
    />
  );
};
