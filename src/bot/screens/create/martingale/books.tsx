import { useState } from 'react';
import { Text, View } from 'react-native';
import { $st, useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import {
  removeOrderTable,
  type SavedOrderTable,
  savedOrderTables,
  saveOrderTable,
} from '@/bot/martingale/savedOrderTables';
import type { DiyOrder } from '@/bot/martingale/spotForm';
import { presentInSheet } from '@/component/alert/presenters';
import { showQuestion } from '@/component/alert/showQuestion';
import { Options } from '@/component/choice/Options';
import { CustomInput } from '@/component/form/CustomInput';
import { SheetFrame } from '@/component/sheet/SheetFrame';
import { toast } from '@/component/toast/toast';

// A martingale bot buys more of a coin each time its price falls. Users can define each of these orders in a table, and save the
// table for other bots. Some names call a saved table a book.

/** Table of individually defined orders: distance to the previous order, weight, and take-profit if each order has its own. */
const DiyTable = ({ rows }: { rows: readonly DiyOrder[] }) => {
  const style = useStyle(styles);
  const st = useStr();
  const hasProfits = rows.some(({ tp }) => tp !== undefined);
  const lines = [
    ['', st('martingale_price_step'), st('martingale_table_weight'), st('martingale_table_profit')],
    ...rows.map(({ price_scale, shares, tp = '' }, index) => [
      String(index + 1),
      index ? `${price_scale}%` : st('martingale_table_first'),
      shares,
      Number(tp) > 0 ? `${tp}%` : '--',
    ]),
  ];
  return (
    <View>
      {lines.map((cells, line) => (
        <View key={cells[0]} style={style.row}>
          {cells.slice(0, hasProfits ? 4 : 3).map((cell, column) => (
            <Text
              key={lines[0]?.[column]}
              style={[column ? style.cell : style.index, line === 0 && style.title]}
            >
              {cell}
            </Text>
          ))}
        </View>
      ))}
    </View>
  );
};

/** Shows the individually defined orders of a bot. */
export const showOrders = (rows: readonly DiyOrder[]) =>
  showQuestion<never>(presentInSheet(), ({ close }) => (
    <SheetFrame
      title={$st('martingale_safety_orders')}
      actions={[{ text: $st('got_it_title'), onPress: close }]}
    >
      <DiyTable rows={rows} />
    </SheetFrame>
  )).subscribe();

/** Shows a saved table, with buttons to apply or delete it. */
const showSavedTable = (
  { title, favourite_id, data }: SavedOrderTable,
  onApply: (rows: readonly DiyOrder[]) => void,
) =>
  showQuestion<'apply' | 'delete'>(presentInSheet(), ({ answerWith }) => (
    <SheetFrame
      title={title}
      actions={[
        { text: $st('word_delete'), onPress: answerWith('delete') },
        { text: $st('martingale_book_apply'), onPress: answerWith('apply') },
      ]}
    >
      <DiyTable rows={data.price_scale_param} />
    </SheetFrame>
  )).subscribe((choice) => {
    if (choice === 'apply') return onApply(data.price_scale_param);
    removeOrderTable(favourite_id);
    toast($st('martingale_book_deleted'));
  });

const SaveSheet = ({ onSave }: { onSave: (title: string) => void }) => {
  const st = useStr();
  const [title, setTitle] = useState('');
  const name = title.trim();
  return (
    <SheetFrame
      title={st('martingale_book_save')}
      actions={[{ text: st('martingale_book_save'), disabled: !name, onPress: () => onSave(name) }]}
    >
      <CustomInput label={st('word_name')} value={title} onTextChanged={setTitle} maxLength={40} />
    </SheetFrame>
  );
};

const showSaveSheet = (rows: readonly DiyOrder[]) =>
  showQuestion<string>(presentInSheet(), ({ answer }) => <SaveSheet onSave={answer} />).subscribe((title) => {
    saveOrderTable(title, rows);
    toast($st('martingale_book_saved'));
  });

/**
 * Opens the list of saved tables, with a button to save the current one (`rows`). If the user applies another table, `onApply`
 * receives its orders. Tables with a take-profit for each order are only listed if `rows` is one, and the others only if it isn't.
 */
export const showMartingaleDIYBookMenu = (
  rows: readonly DiyOrder[],
  onApply: (rows: readonly DiyOrder[]) => void,
) => {
  const savedTables = savedOrderTables(rows);
  showQuestion<SavedOrderTable | 'save'>(presentInSheet(), ({ answer, answerWith }) => (
    <SheetFrame
      title={$st('martingale_books')}
      actions={[{ text: $st('martingale_book_save'), onPress: answerWith('save') }]}
    >
      {savedTables.length ? (
        <Options
          options={savedTables.map(({ favourite_id, title, data }) => ({
            key: favourite_id,
            title,
            text: $st('martingale_orders_count', { count: data.price_scale_param.length }),
          }))}
          onChoose={(id) => {
            const savedTable = savedTables.find(({ favourite_id }) => favourite_id === id);
            if (savedTable) answer(savedTable);
          }}
        />
      ) : (
        $st('martingale_books_none')
      )}
    </SheetFrame>
  )).subscribe((choice) => {
    if (choice === 'save') showSaveSheet(rows);
    else showSavedTable(choice, onApply);
  });
};

const styles = createStyles((t) => ({
  row: { minHeight: 36, flexDirection: 'row', alignItems: 'center', gap: 8 },
  index: { width: 24, ...font.body, color: t.secondary },
  cell: {
    flex: 1,
    textAlign: 'right',
    ...font.body,
    color: t.accent,
    fontVariant: ['tabular-nums'],
  },
  title: { ...font.label, color: t.secondary },
}));
