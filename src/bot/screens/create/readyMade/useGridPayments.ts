import { useIsLogin } from '@/account/state/accountHooks';
import { usePageActive } from '@/base/activity/usePageActive';
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { useChoice } from '@/component/form/FormScope';
import { INVEST_COIN, useBonusesFor } from '@/rewards/bonuses/bonuses';

/**
 * What the user can pay a new grid with: their own money, or a bonus that the exchange gives for one grid. By default, the first
 * payment is selected. It is undefined if there is none.
 */
export const useGridPayments = ({ quote, canUseOwnMoney }: { quote: string; canUseOwnMoney: boolean }) => {
  const st = useStr();
  const num = useNum();
  const isSignedIn = useIsLogin();
  const { bonuses = [], ...bonusQuery } = useBonusesFor(
    'future_grid',
    usePageActive() && isSignedIn && quote === INVEST_COIN,
  );
  const [selectedBonusId, selectBonus] = useChoice<string | undefined>('bonus', undefined);
  const payments = [
    ...(canUseOwnMoney ? [{ title: st('ready_own_money'), bonus: undefined }] : []),
    ...bonuses.map((bonus) => ({
      title: st('ready_bonus', { amount: num(bonus.bonus_amount, { precision: 2 }) }),
      bonus,
    })),
  ];
  const payment = payments.find(({ bonus }) => bonus?.bonus_id === selectedBonusId) ?? payments[0];
  return { payments, payment, selectBonus, bonusQuery };
};
