import { useStr } from '@/base/texts/translate';
import { changeCard } from '@/card/changeCard';
import { useLoungePass } from '@/card/lounge/loungePass';
import { askBenefitCode } from '@/card/proof/secrets';
import { useSecret } from '@/card/proof/useSecret';
import { type BenefitCode, EquityType } from '@/card/terms';
import { useBusy } from '@/change/busy';
import { AlertOb } from '@/component/alert/AlertOb';

const equity_id = EquityType.PRIORITY_PASS;

/** The lounge pass as a page uses it: redeemed once, and its code shown to who proves that it is theirs. */
export const useLounge = () => {
  const st = useStr();
  const pass = useLoungePass();
  const { secret: code, isBusy, reveal, forget } = useSecret<BenefitCode>();
  const isRedeeming = useBusy(`card/benefit/${equity_id}`);
  const confirm = () =>
    AlertOb({
      title: st('card_lounge_redeem_title'),
      content: st('card_lounge_redeem_text', { count: pass.equity?.need_points ?? Number.NaN }),
      okText: st('pay_card_lounge_redeem_button'),
    });
  const act = () => {
    if (pass.action === 'redeem') void changeCard('redeem', { equity_id }, { confirm });
    if (pass.action === 'use') reveal(askBenefitCode(equity_id));
  };
  return { ...pass, code, forget, act, isBusy: isBusy || isRedeeming };
};
