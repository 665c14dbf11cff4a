/*
 * Lists the user's futures grid bonuses as rows, each of which opens the creation page with its
 * bonus. The text of a row names the expiry time if there is one, and otherwise describes the
 * bonus in general.
 */
import Gift from 'lucide-react-native/icons/gift';
import { useIsLogin } from '@/account/state/accountHooks';
import { usePageActive } from '@/base/activity/usePageActive';
import { navigate } from '@/base/route/navigation';
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { DateUtils } from '@/network/date/DateUtils';
import { useBonusesFor } from '@/rewards/bonuses/bonuses';
import { EntryRow } from './EntryRow';

/** The user's bonuses for futures grids. */
export const BonusList = () => {
  const st = useStr();
  const num = useNum();
  const isActive = usePageActive();
  const isSignedIn = useIsLogin();
  // The query is enabled only on an active page and for a signed-in user. Until it has data, the
  // empty default makes the component render nothing.
  const { bonuses = [] } = useBonusesFor('future_grid', isActive && isSignedIn);
  return bonuses.map((bonus) => (
    <EntryRow
      key={bonus.bonus_id}
      icon={Gift}
      title={st('bonus_list_title', {
        amount: num(bonus.bonus_amount, { precision: 2, coin: bonus.bonus_coin }),
      })}
      text={
        bonus.expire_time
          ? st('bonus_list_until', { time: DateUtils.dateFormatter(bonus.expire_time, 'YEAR_MINUTE') })
          : st('bot_create_bonus_grid_text')
      }
      onPress={() => navigate('G4FBonusAiCreateOrder', { bonusInfo: bonus })}
    />
  ));
};
