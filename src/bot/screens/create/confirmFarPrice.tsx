/*
 * Asks whether to keep a price that was found to be far from the market, and reports the reaction
 * as one boolean. The sheet shows the reason for the warning together with the current price. Only
 * the button that goes on emits true. The other button and the sheet's own close control share one
 * handler, which closes without an answer, so the result falls back to false.
 */
import { Text } from 'react-native';
import type { Observable } from 'rxjs';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import type { PriceWarning } from '@/bot/grid/compliance';
import { presentInSheet } from '@/component/alert/presenters';
import { showQuestion } from '@/component/alert/showQuestion';
import { ParamsList } from '@/component/row/ParamsList';
import { SheetFrame } from '@/component/sheet/SheetFrame';

interface Props {
  /**
   * Only its `reason` is displayed; the `type` has no effect on the sheet.
   */
  warning: PriceWarning;
  /** Formatted, with its coin. */
  currentPrice: string;
  onEdit: () => void;
  onKeep: () => void;
}

const PriceWarningSheet = ({ warning, currentPrice, onEdit, onKeep }: Props) => {
  const style = useStyle(styles);
  const st = useStr();
  return (
    <SheetFrame
      title={st('bot_price_check_title')}
      onClose={onEdit}
      actions={[
        { text: st('bot_price_check_go_on'), onPress: onKeep },
        { text: st('bot_price_check_change'), onPress: onEdit },
      ]}
    >
      <Text style={style.reason}>{warning.reason}</Text>
      <ParamsList data={[{ title: st('bot_price_check_current'), value: currentPrice }]} />
    </SheetFrame>
  );
};

/** Asks the user to confirm a price that is far from the market. Emits false if they want to change it or close the sheet. */
export const confirmFarPrice = (warning: PriceWarning, currentPrice: string): Observable<boolean> =>
  showQuestion<boolean>(
    presentInSheet(),
    ({ answerWith, close }) => (
      <PriceWarningSheet {...{ warning, currentPrice }} onEdit={close} onKeep={answerWith(true)} />
    ),
    { answerIfClosed: false },
  );

const styles = createStyles((t) => ({
  reason: { marginBottom: 8, ...font.body, color: t.error },
}));
