import { useStr } from '@/base/texts/translate';
import { type BenefitCode, EquityType } from '@/card/benefitTerms';
import { changeCard } from '@/card/changeCard';
import { requestBenefitCode } from '@/card/verification/secrets';
import { useSecret } from '@/card/verification/useSecret';
import { useBusy } from '@/change/busy';
import { AlertOb } from '@/component/alert/AlertOb';
import { useLoungePass } from './loungePass';

const equity_id = EquityType.PRIORITY_PASS;

/** State and actions of the lounge pass: redeems it, or shows its code after a verification. */
export const useLounge = () => {
  const st = useStr();
  const lounge = useLoungePass();
  const { secret: code, isBusy, reveal, forget: hideCode } = useSecret<BenefitCode>();
  // The lock key of the change "redeem".
  const isRedeeming = useBusy(`card/benefit/${equity_id}`);
  const redeem = (displayedPrice: number) => {
    const confirm = () =>
      AlertOb({
        title: st('card_lounge_redeem_title'),
        content: st('card_lounge_redeem_text', { count: displayedPrice }),
        okText: st('pay_card_lounge_redeem_button'),
      });
    // Prices are in credits. Nothing is sent if the price is now higher than the displayed one.
    return changeCard('redeem', { equity_id, displayed: { need_points: displayedPrice } }, { confirm });
  };
  const redeemOrShowCode = () => {
    const { action, pass } = lounge;
    if (action === 'redeem' && pass) void redeem(pass.need_points);
    if (action === 'showCode') reveal(requestBenefitCode(equity_id));
  };
  return { ...lounge, code, hideCode, redeemOrShowCode, isBusy: isBusy || isRedeeming };
};
