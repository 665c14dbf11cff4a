import type { Observable } from 'rxjs';
import { $num } from '@/base/texts/numbers';
import { $st, useStr } from '@/base/texts/translate';
import { presentInSheet } from '@/component/alert/presenters';
import { showQuestion } from '@/component/alert/showQuestion';
import { SheetFrame } from '@/component/sheet/SheetFrame';
import type { RedeemInfo } from './redeemInfo';

/** Explains that the payout is now lower than the one that the user has seen. */
export const lowerPayoutText = ({ coin, decimals, finalSettlement }: RedeemInfo, old: string): string => {
  const show = (value: string) => $num(value, { precision: decimals, of: coin });
  return $st('dual_v2_redeem_confirm_profit_decline_content', {
    invest_coin: coin,
    old: show(old),
    new: show(finalSettlement),
  });
};

const Decline = ({ text, onNo, onYes }: { text: string; onNo: () => void; onYes: () => void }) => {
  const st = useStr();
  return (
    <SheetFrame
      title={st('dual_redeem_less_title')}
      actions={[
        { text: st('button_cancel'), onPress: onNo },
        { text: st('dual_redeem_anyway'), onPress: onYes },
      ]}
    >
      {text}
    </SheetFrame>
  );
};

/** Asks whether to redeem for a lower payout. `old` is the payout that the user has seen. */
export const confirmLowerPayout = (latest: RedeemInfo, old: string): Observable<boolean> => {
  const text = lowerPayoutText(latest, old);
  return showQuestion<boolean>(
    presentInSheet(),
    ({ answer, leave }) => <Decline text={text} onNo={leave} onYes={answer(true)} />,
    { answerIfClosed: false, kind: 'dualRedeem' },
  );
};
