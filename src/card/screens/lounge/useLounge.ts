import { useStr } from '@/base/texts/translate';
import { changeCard } from '@/card/changeCard';
import { requestBenefitCode } from '@/card/proof/secrets';
import { useSecret } from '@/card/proof/useSecret';
import { type BenefitCode, EquityType } from '@/card/terms';
import { useBusy } from '@/change/busy';
import { AlertOb } from '@/component/alert/AlertOb';
import { useLoungePass } from './loungePass';

const equity_id = EquityType.PRIORITY_PASS;

/** State and actions of the lounge pass: redeems it, or shows its code after a verification. */
export const useLounge = () => {
  const st = useStr();
  const pass = useLoungePass();
  const { secret: code, isBusy, reveal, forget } = useSecret<BenefitCode>();
  // The lock key of the change "redeem".
  const isRedeeming = useBusy(`card/benefit/${equity_id}`);
  const redeem = (displayedPrice: number) => {
    const confirm = () =>
      AlertOb({
        title: st('card_lounge_redeem_title'),
        content: st('card_lounge_redeem_text', { count: displayedPrice }),
        okText: st('pay_card_lounge_redeem_button'),
      });
    // Prices are in credits. `seen`: nothing is sent if the price has risen since.
    return changeCard('redeem', { equity_id, seen: { need_points: displayedPrice } }, { confirm });
  };
  const act = () => {
    if (pass.action === 'redeem' && pass.equity) void redeem(pass.equity.need_points);
    if (pass.action === 'use') reveal(requestBenefitCode(equity_id));
  };
  return { ...pass, code, forget, act, isBusy: isBusy || isRedeeming };
};
