/*
 * Edits a table of orders that the parent owns: each input and button builds a new list of rows
 * and hands it to `onChange`, and the table shows it when it comes back as `rows`. A cell
 * component edits one row and knows nothing of the others, while the table puts the changed row
 * back at its position. Rows are added and removed only at the end, so the positions of the
 * remaining ones stay the same.
 */
import Bookmark from 'lucide-react-native/icons/bookmark';
import Minus from 'lucide-react-native/icons/minus';
import Plus from 'lucide-react-native/icons/plus';
import { Text, View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { corner } from '@/base/theme/corner';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { maxSafetyOrders } from '@/bot/martingale/fields';
import type { DiyOrder } from '@/bot/martingale/spotForm';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { NumberInput } from '@/component/form/number/NumberInput';
import { showMartingaleDIYBookMenu } from './books';

interface Props {
  /**
   * Row 0 is the first order of the round and the others are its safety orders, so 4 rows mean 3
   * safety orders.
   */
  rows: readonly DiyOrder[];
  onChange: (rows: readonly DiyOrder[]) => void;
}

interface CellProps {
  index: number;
  /**
   * If `tp` is undefined, the row has no take-profit field. An empty text still counts as set, so
   * the field stays while the user clears it.
   */
  row: DiyOrder;
  /**
   * Gets the whole row with one value replaced, so the values that aren't edited, such as the
   * hidden price step of the first order, are kept.
   */
  onChange: (row: DiyOrder) => void;
}

const MartingaleDIYSettingCell = ({ index, row, onChange }: CellProps) => {
  const style = useStyle(styles);
  const st = useStr();
  // Counts from 1 for display and for the accessibility labels: the first safety order has index 1
  // and is shown as 2.
  const number = String(index + 1);
  const cell = { style: style.field, inputStyle: style.number };
  return (
    <View style={style.row}>
      <Text style={style.index}>{number}</Text>
      {index === 0 ? (
        // The first order is placed at the start price of the round.
        <Text style={[style.cell, style.first]}>{st('martingale_table_first')}</Text>
      ) : (
        <NumberInput
          {...cell}
          aria-label={st('martingale_table_field', { number, name: st('martingale_price_step') })}
          value={row.price_scale}
          onTextChanged={(price_scale) => onChange({ ...row, price_scale })}
          precision={2}
          maxValue={100}
          rightText="%"
        />
      )}
      <NumberInput
        {...cell}
        aria-label={st('martingale_table_field', { number, name: st('martingale_table_weight') })}
        value={row.shares}
        onTextChanged={(shares) => onChange({ ...row, shares })}
        precision={2}
        maxValue={10_000}
      />
      {row.tp !== undefined && (
        <NumberInput
          {...cell}
          aria-label={st('martingale_table_field', { number, name: st('martingale_table_profit') })}
          value={row.tp}
          onTextChanged={(tp) => onChange({ ...row, tp })}
          precision={2}
          rightText="%"
        />
      )}
    </View>
  );
};

/** Edits the orders of a round individually, with their price steps and sizes. */
export const MartingaleDIYSetting = ({ rows, onChange }: Props) => {
  const style = useStyle(styles);
  const st = useStr();
  const { accent } = useTheme();
  // Orders can have their own take-profits. Otherwise, the column is omitted.
  const hasProfits = rows.some(({ tp }) => tp !== undefined);
  // Appends a copy of the last row, including its `tp`, so that a table with take-profits keeps
  // them in new rows. For example, after a last row with step 1.5 and weight 2 comes another with
  // 1.5 and 2. If the last row is the first order with weight 2, the new one gets step 1 and
  // weight 2. An empty table starts with a row of 1 and 1.
  const add = () => {
    const lastRow = rows.at(-1) ?? { price_scale: '1', shares: '1' };
    // The first order has no price step to repeat.
    const price_scale = rows.length === 1 ? '1' : lastRow.price_scale;
    onChange([...rows, { ...lastRow, price_scale }]);
  };
  // Has to list the columns in the order in which a row renders its fields. The titles also serve
  // as React keys, so their texts must differ.
  const titles = [
    st('martingale_price_step'),
    st('martingale_table_weight'),
    ...(hasProfits ? [st('martingale_table_profit')] : []),
  ];
  const buttons = [
    // The rows include the first order, which is no safety order.
    { name: st('martingale_table_add'), Icon: Plus, run: add, isDisabled: rows.length > maxSafetyOrders },
    {
      name: st('martingale_table_remove'),
      Icon: Minus,
      // Drops the last row. The button is disabled below two rows, so the first order can't be
      // removed.
      run: () => onChange(rows.slice(0, -1)),
      isDisabled: rows.length < 2,
    },
    // Saves the table, or loads a saved one.
    {
      name: st('martingale_books'),
      Icon: Bookmark,
      // The menu gets the same `onChange` as the fields, so a list passed to it replaces the whole
      // table.
      run: () => showMartingaleDIYBookMenu(rows, onChange),
      isDisabled: false,
    },
  ];
  return (
    <View style={style.table}>
      <Text style={style.title}>{st('martingale_table_about_text')}</Text>
      <View style={style.row}>
        <Text style={style.index} />
        {titles.map((title) => (
          <Text key={title} style={[style.cell, style.title]}>
            {title}
          </Text>
        ))}
      </View>
      {Array.from(rows.entries(), ([index, row]) => (
        <MartingaleDIYSettingCell
          // Rows have no other identity than their position.
          key={index}
          {...{ index, row }}
          onChange={(changedRow) => onChange(rows.with(index, changedRow))}
        />
      ))}
      {hasProfits && <Text style={style.title}>{st('martingale_table_profit_text')}</Text>}
      <View style={style.buttons}>
        {buttons.map(({ name, Icon, run, isDisabled }) => (
          <TouchableOpacity
            key={name}
            role="button"
            aria-label={name}
            disabled={isDisabled}
            onPress={run}
            style={[style.button, isDisabled && style.off]}
          >
            <Icon size={20} color={accent} />
          </TouchableOpacity>
        ))}
      </View>
    </View>
  );
};

/**
 * `cell` and `field` share the width equally through `flex: 1`, and `index` has a fixed width that
 * the header repeats with an empty text. Together they keep the titles above their columns, so
 * these values should change together.
 */
const styles = createStyles((t) => ({
  table: { gap: 8 },
  row: { flexDirection: 'row', alignItems: 'center', gap: 8 },
  index: { width: 20, fontSize: 14, fontWeight: '600', color: t.accent, fontVariant: ['tabular-nums'] },
  cell: { flex: 1 },
  title: { ...font.label, color: t.secondary },
  first: { paddingHorizontal: 12, ...font.body, color: t.secondary },
  field: {
    flex: 1,
    minWidth: 0,
    height: 44,
    paddingEnd: 8,
    borderWidth: 1,
    borderRadius: 8,
    borderColor: t.fill,
    backgroundColor: t.fill,
  },
  number: { fontSize: 14, fontWeight: '600' },
  buttons: { flexDirection: 'row', gap: 8 },
  button: {
    flex: 1,
    height: 44,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: corner.control,
    backgroundColor: t.fill,
  },
  off: { opacity: 0.4 },
}));
