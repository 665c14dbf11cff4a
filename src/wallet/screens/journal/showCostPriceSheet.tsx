/*
 * Opens a sheet in which the user types a new average cost for a coin. The typed text is parsed on
 * every render, and the result decides whether an error is shown and whether saving is possible.
 * Saving reports its outcome and closes the sheet only once the change is accepted.
 */
import { useState } from 'react';
import { Text } from 'react-native';
import { $st, useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { useBusy } from '@/change/busy';
import { reportOutcome } from '@/change/reportOutcome';
import { FormField } from '@/component/form/FormField';
import { appSheet } from '@/component/sheet/appSheet';
import { SheetFrame } from '@/component/sheet/SheetFrame';
import { saveCostPrice } from '@/wallet/journal/changeCostPrice';
import { parseTypedAmount, unclearNumberText } from '@/wallet/withdrawal/amount';

/** Corrects the average cost of a coin in USDT, such as for coins bought elsewhere. */
const CostPriceSheet = ({ coin, displayCoin }: { coin: string; displayCoin: string }) => {
  const st = useStr();
  const style = useStyle(styles);
  const [text, setText] = useState('');
  // The lock key of `saveCostPrice`.
  const isBusy = useBusy(`cost/${coin}`);
  // `undefined` stands for text that can't be read as an amount. An empty field disables saving
  // too, but shows no error.
  const price = parseTypedAmount(text);
  const save = () => {
    // The button is already disabled in this case. The check also narrows the type, so that
    // `cost_price` is a real value below.
    if (price === undefined) return;
    void saveCostPrice({ coin, cost_price: price }, (outcome) => {
      reportOutcome($st('journal_cost_pending'))(outcome);
      // With another outcome the sheet stays open and keeps the typed text, so the user can try
      // again.
      if (outcome.status === 'accepted') appSheet.dismiss();
    });
  };
  return (
    <SheetFrame
      title={st('word_average_price')}
      onClose={() => appSheet.dismiss()}
      keyboardShouldPersistTaps="handled"
      actions={[{ text: st('word_save'), onPress: save, disabled: price === undefined, loading: isBusy }]}
    >
      <Text style={style.text}>{st('journal_cost_text')}</Text>
      <FormField
        label={st('journal_cost_field', { coin: displayCoin })}
        value={text}
        onChange={setText}
        inputMode="decimal"
        error={text && price === undefined ? unclearNumberText(st) : undefined}
      />
    </SheetFrame>
  );
};

export const showCostPriceSheet = (coin: string, displayCoin: string) =>
  appSheet.push({ content: <CostPriceSheet coin={coin} displayCoin={displayCoin} /> });

const styles = createStyles((t) => ({
  text: { marginBottom: 20, ...font.body, color: t.secondary },
}));
