import { useStr } from '@/base/texts/translate';
import { changeCard } from '@/card/changeCard';
import { useLoungePass } from '@/card/lounge/loungePass';
import { askBenefitCode } from '@/card/proof/secrets';
import { useSecret } from '@/card/proof/useSecret';
import { payCardApi } from '@/card/requests';
import { type BenefitCode, EquityType } from '@/card/terms';
import { useBusy } from '@/change/busy';
import { OutdatedError } from '@/change/checks';
import { AlertOb } from '@/component/alert/AlertOb';
import { queries } from '@/network/query/queries';

const equity_id = EquityType.PRIORITY_PASS;

/** State and actions of the lounge pass: redeems it, or shows its code after a verification. */
export const useLounge = () => {
  const st = useStr();
  const pass = useLoungePass();
  const { secret: code, isBusy, reveal, forget } = useSecret<BenefitCode>();
  const isRedeeming = useBusy(`card/benefit/${equity_id}`);
  const redeem = (count: number) => {
    const confirm = () =>
      AlertOb({
        title: st('card_lounge_redeem_title'),
        content: st('card_lounge_redeem_text', { count }),
        okText: st('pay_card_lounge_redeem_button'),
      });
    const check = async () => {
      const offered = await queries.fetch({ ...payCardApi.getEquityList(), freshFor: 0 });
      const latest = offered.find((equity) => equity.equity_id === equity_id)?.need_points ?? Number.NaN;
      if (!(latest <= count)) throw new OutdatedError();
    };
    return changeCard('redeem', { equity_id }, { confirm, check });
  };
  const act = () => {
    if (pass.action === 'redeem' && pass.equity) void redeem(pass.equity.need_points);
    if (pass.action === 'use') reveal(askBenefitCode(equity_id));
  };
  return { ...pass, code, forget, act, isBusy: isBusy || isRedeeming };
};
