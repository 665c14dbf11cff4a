import ChevronDown from 'lucide-react-native/icons/chevron-down';
import ChevronUp from 'lucide-react-native/icons/chevron-up';
import { View } from 'react-native';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { ShrinkingText } from '@/component/text/ShrinkingText';
import { DualProductFilterKind, type ProductFilter } from '@/earn/dual/products/productFilter';
import { useDualTexts } from '@/earn/screens/dual/useDualTexts';
import { useTermText } from './useTermText';

interface Props {
  filter: ProductFilter;
  /** Terms of the products that match the other filters, in days. */
  terms: readonly number[];
  /** Kind of the open panel. */
  openPanel?: DualProductFilterKind;
  onPress: (kind: DualProductFilterKind) => void;
}

/**
 * Summary of each active filter, empty for inactive ones. `min` and `max` limit the strike price, `rate` is a percentage.
 * `excluded` contains terms in days, and is undefined until the user has confirmed the filter for them.
 */
const useFilterTexts = ({ min, max, excluded, rate }: ProductFilter, terms: readonly number[]) => {
  const { st, num } = useDualTexts();
  const termText = useTermText();
  const strikeText = () => {
    if (min && max) return `${num(min)} - ${num(max)}`;
    if (min) return `＞${num(min)}`;
    return max && `＜${num(max)}`;
  };
  const { strike, term, apr } = DualProductFilterKind;
  const selectedTerms = terms.filter((days) => !excluded?.includes(days));
  return [
    { kind: strike, title: st('dual_field_price'), text: strikeText() },
    {
      kind: term,
      title: st('dual_column_days'),
      text: excluded && selectedTerms.map(termText).join(', '),
    },
    { kind: apr, title: st('dual_column_rate'), text: rate > 0 && st('dual_filter_rate', { rate }) },
  ];
};

/** Column titles of the list. Each opens the filter of its column, and shows its summary. */
export const FilterBar = ({ filter, terms, openPanel, onPress }: Props) => {
  const style = useStyle(styles);
  const { accent, secondary } = useTheme();
  return (
    <View style={style.bar}>
      {useFilterTexts(filter, terms).map(({ kind, title, text }) => {
        const isOpen = openPanel === kind;
        const Arrow = isOpen ? ChevronUp : ChevronDown;
        const isStrong = isOpen || Boolean(text);
        return (
          <TouchableOpacity
            key={kind}
            role="button"
            aria-label={text ? `${text}, ${title}` : title}
            aria-expanded={isOpen}
            onPress={() => onPress(kind)}
            style={style.item}
          >
            <ShrinkingText style={[style.text, isStrong && style.strong]}>{text || title}</ShrinkingText>
            <Arrow size={12} color={isStrong ? accent : secondary} />
          </TouchableOpacity>
        );
      })}
    </View>
  );
};

const styles = createStyles((t) => ({
  bar: {
    flexDirection: 'row',
    justifyContent: 'space-between',
    gap: 12,
    paddingHorizontal: 16,
    borderBottomWidth: 1,
    borderBottomColor: t.divider,
  },
  item: { flexShrink: 1, minHeight: 44, flexDirection: 'row', alignItems: 'center', gap: 4 },
  text: { flexShrink: 1, ...font.label, color: t.secondary, fontVariant: ['tabular-nums'] },
  strong: { fontWeight: '600', color: t.accent },
}));
