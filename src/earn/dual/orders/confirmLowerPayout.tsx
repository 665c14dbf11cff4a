import type { Observable } from 'rxjs';
import { $num } from '@/base/texts/numbers';
import { $st, useStr } from '@/base/texts/translate';
import { presentInSheet } from '@/component/alert/presenters';
import { showQuestion } from '@/component/alert/showQuestion';
import { SheetFrame } from '@/component/sheet/SheetFrame';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import type { RedeemInfo } from './redeemInfo';

/** Explains that the payout is now lower than the one that the user has confirmed. */
export const lowerPayoutText = (
  { coin, decimals, finalSettlement: latestPayout }: RedeemInfo,
  confirmedPayout: string,
): string => {
  const name = SymbolDataProvider.getCoinDisplay(coin);
  const amountText = (value: string) => $num(value, { precision: decimals, of: name });
  return $st('dual_v2_redeem_confirm_profit_decline_content', {
    invest_coin: name,
    old: amountText(confirmedPayout),
    new: amountText(latestPayout),
  });
};

const LowerPayoutConfirmation = ({
  text,
  onCancel,
  onConfirm,
}: {
  text: string;
  onCancel: () => void;
  onConfirm: () => void;
}) => {
  const st = useStr();
  return (
    <SheetFrame
      title={st('dual_redeem_less_title')}
      actions={[
        { text: st('button_cancel'), onPress: onCancel },
        { text: st('dual_redeem_anyway'), onPress: onConfirm },
      ]}
    >
      {text}
    </SheetFrame>
  );
};

/** Asks whether to redeem for a payout below the one that the user has confirmed. */
export const confirmLowerPayout = (latest: RedeemInfo, confirmedPayout: string): Observable<boolean> => {
  const text = lowerPayoutText(latest, confirmedPayout);
  return showQuestion<boolean>(
    presentInSheet(),
    ({ answerWith, close }) => (
      <LowerPayoutConfirmation text={text} onCancel={close} onConfirm={answerWith(true)} />
    ),
    // `kind`: a newer question replaces an open one.
    { answerIfClosed: false, kind: 'dualRedeem' },
  );
};
