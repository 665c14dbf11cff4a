/*
 * Shows one price alert as a sentence, and deletes it after a confirmation. The sentence is built
 * from the alert's type and value, in the coins displayed for the pair if the catalogue knows it.
 * The same text serves as the visible label, the content of the dialog and part of the delete
 * button's name, so the user confirms exactly what the row says.
 */
import Trash2 from 'lucide-react-native/icons/trash-2';
import { Text, View } from 'react-native';
import { filter, finalize, switchMap, tap } from 'rxjs';
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { AlertOb } from '@/component/alert/AlertOb';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { ProgressHud } from '@/component/progress/ProgressHud';
import { useSymbolInfo } from '@/market/catalogue/useSymbols';
import { displayCoinsOf } from '@/market/views/pair/displayCoinsOf';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import type { NewReminder, Reminder } from './Reminder';
import { toDisplayedCondition, unitOf } from './reminderTypes';
import { deleteReminder } from './useReminders';

/** Returns a function that describes a price alert, such as "Price rises to 70,000 USDT". */
const useConditionText = () => {
  const st = useStr();
  const num = useNum();
  return ({ type, value }: Pick<NewReminder, 'type' | 'value'>, quote: string) => {
    const isPrice = unitOf(type) === 'price';
    // Levels that aren't prices are stored in percent: a value of 5 becomes 0.05, which the
    // percent style shows as 5%.
    const level = isPrice
      ? `${num(value)} ${quote}`
      : num(new SafeDecimal(value).div(100), { style: 'percent' });
    // Each type needs its own text with a `level` placeholder, as the key is made from the type,
    // such as `reminder_level_price_above`.
    return st(`reminder_level_${type}`, { level });
  };
};

/** Row of a price alert with a button that deletes it. */
export const ReminderRow = ({ reminder }: { reminder: Reminder }) => {
  const st = useStr();
  const style = useStyle(styles);
  const theme = useTheme();
  const conditionText = useConditionText();
  const { id, base, quote, repeat } = reminder;
  // Without an entry in the catalogue, the row falls back to the stored value and quote, so the
  // alert can still be read and deleted.
  const symbol = useSymbolInfo(`${base}/${quote}`);
  // Alerts on coin-margined pairs are stored with the traded price, which is the inverse of the displayed one.
  const text = symbol
    ? conditionText(toDisplayedCondition(symbol, reminder), displayCoinsOf(symbol).quote)
    : conditionText(reminder, quote);
  // Nothing is deleted unless the dialog answers with a truthy value. The progress display starts
  // only after that answer, and `finalize` removes it whether the deletion completes or fails.
  const remove = () =>
    AlertOb({
      title: st('reminder_delete_title'),
      content: text,
      cancelText: st('reminder_keep'),
      okText: st('word_delete'),
    })
      .pipe(
        filter(Boolean),
        tap(() => ProgressHud.show()),
        switchMap(() => deleteReminder(id)),
        finalize(ProgressHud.dismiss),
      )
      .subscribe();
  return (
    <View style={style.row}>
      <View style={style.texts}>
        <Text style={style.level}>{text}</Text>
        <Text style={style.repeat}>{st(repeat ? 'reminder_each_time' : 'reminder_once')}</Text>
      </View>
      <TouchableOpacity
        aria-label={st('reminder_delete_named', { level: text })}
        onPress={remove}
        style={style.delete}
      >
        <Trash2 size={16} color={theme.secondary} />
      </TouchableOpacity>
    </View>
  );
};

const styles = createStyles((t) => ({
  row: { minHeight: 60, flexDirection: 'row', alignItems: 'center', paddingStart: 16, paddingEnd: 4 },
  texts: { flex: 1, paddingVertical: 8, gap: 2 },
  level: { ...font.body, fontVariant: ['tabular-nums'], color: t.accent },
  repeat: { ...font.label, color: t.secondary },
  delete: { width: 44, height: 44, alignItems: 'center', justifyContent: 'center' },
}));
