/*
 * Contains the inputs for strike price, term and minimum rate, and a map that picks one by the
 * kind of filter. The panels keep no filter state: they display the `filter` they get and pass
 * changed fields to `onChange`. In `OpenFilterPanel`, that filter is the unconfirmed draft, so
 * changes here don't affect the list until the user confirms them.
 */
import { Text, View } from 'react-native';
import { corner } from '@/base/theme/corner';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { NumberInput } from '@/component/form/number/NumberInput';
import { toast } from '@/component/toast/toast';
import { DualProductFilterKind, minRates, type ProductFilter } from '@/earn/dual/products/productFilter';
import { useDualTexts } from '@/earn/screens/dual/useDualTexts';
import { OptionItem } from './OptionItem';
import { useTermText } from './useTermText';

export interface PanelProps {
  filter: ProductFilter;
  /**
   * Gets only the changed fields, which the caller merges into the filter. The merge is shallow,
   * so `excluded` has to be passed as a whole array.
   */
  onChange: (part: Partial<ProductFilter>) => void;
  /** Days until the end of a product. */
  terms: readonly number[];
  /** Terms without products that match the other filters. */
  disabledTerms: readonly number[];
  /** Current price, such as "BTC now 87,500". */
  priceText: string;
}

/** Fields of the filter, with the ids of their labels. */
const limits = [
  { side: 'min', label: 'min_strike' },
  { side: 'max', label: 'max_strike' },
] as const;

/**
 * The limits are passed on as the typed text, without comparing or converting them here. The
 * computed key `[side]` lets both inputs share one handler.
 */
const StrikePanel = ({ filter, onChange, priceText }: PanelProps) => {
  const { st } = useDualTexts();
  const { card } = useTheme();
  const style = useStyle(styles);
  return (
    <View style={style.part}>
      <View style={style.fields}>
        {limits.map(({ side, label }) => (
          <NumberInput
            key={side}
            label={{ text: st(label), restingTop: 14, fontSizes: [11, 14], background: card }}
            value={filter[side]}
            onTextChanged={(text) => onChange({ [side]: text })}
            style={style.field}
            inputStyle={style.input}
          />
        ))}
      </View>
      <Text style={style.price}>{priceText}</Text>
    </View>
  );
};

const TermPanel = ({ filter, onChange, terms, disabledTerms }: PanelProps) => {
  // Undefined means that the user hasn't changed the terms, and counts as nothing excluded.
  const { excluded = [] } = filter;
  const { st } = useDualTexts();
  const style = useStyle(styles);
  const termText = useTermText();
  // Combined for display only. Terms disabled by other filters aren't written to `excluded`, so
  // they are selected again once those filters allow them.
  const unselected = new Set([...excluded, ...disabledTerms]);
  // With terms 1, 3 and 7, `excluded` [3] and 7 disabled, a press on 3 gives [], but a press on 1
  // shows the message, as nothing would stay selected. If 7 were enabled, pressing 1 would give
  // [3, 1].
  const toggle = (days: number) => {
    if (unselected.has(days))
      onChange({ excluded: excluded.filter((excludedDays) => excludedDays !== days) });
    // One term has to stay selected. `excluded` can also contain terms that no product has any more.
    else if (terms.every((term) => term === days || unselected.has(term))) toast(st('dual_search_error'));
    else onChange({ excluded: [...excluded, days] });
  };
  return (
    <View role="group" aria-label={st('dual_column_days')} style={style.options}>
      {terms.map((days) => (
        <OptionItem
          key={days}
          text={termText(days)}
          selected={!unselected.has(days)}
          disable={disabledTerms.includes(days)}
          onPress={() => toggle(days)}
        />
      ))}
    </View>
  );
};

/**
 * A rate of 0 is falsy and gets the label for any rate. Choosing it switches the filter off, as
 * there is no separate empty value.
 */
const RatePanel = ({ filter, onChange }: PanelProps) => {
  const { st } = useDualTexts();
  const style = useStyle(styles);
  return (
    <View role="radiogroup" aria-label={st('dual_column_rate')} style={style.options}>
      {minRates.map((rate) => (
        <OptionItem
          key={rate}
          isSingleChoice
          text={rate ? st('dual_filter_rate', { rate }) : st('dual_filter_any')}
          selected={filter.rate === rate}
          onPress={() => onChange({ rate })}
        />
      ))}
    </View>
  );
};

/**
 * All panels take the same props, so the caller can render whichever it looks up. A new kind of
 * filter needs an entry here.
 */
export const filterPanels = {
  [DualProductFilterKind.strike]: StrikePanel,
  [DualProductFilterKind.term]: TermPanel,
  [DualProductFilterKind.apr]: RatePanel,
};

const styles = createStyles((t) => ({
  part: { gap: 12 },
  fields: { flexDirection: 'row', gap: 12 },
  field: { flex: 1, height: 48, borderRadius: corner.control },
  input: { fontSize: 16 },
  price: { ...font.label, color: t.secondary, fontVariant: ['tabular-nums'] },
  options: { flexDirection: 'row', flexWrap: 'wrap', gap: 12 },
}));
