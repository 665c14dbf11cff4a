import { Text, View } from 'react-native';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { SheetFrame } from '@/component/sheet/SheetFrame';
import { type CompositeInvestEntry, totalOf } from '@/earn/composite/splitAmount';
import { minAmountOf } from '@/earn/products/amountLimits';
import { useCoinFormatters } from './useCoinFormatters';

interface Props {
  /** The amount for each product of the portfolio. The last amount is below the minimum of its product. */
  split: readonly CompositeInvestEntry[];
  /** The same without the last product. */
  adjusted: readonly CompositeInvestEntry[];
  onConfirmed: () => void;
  onDone: () => void;
}

/**
 * A portfolio distributes the user's investment over several earn products. If the rest for the last one is below its minimum, this
 * sheet offers to invest without it, and shows how much less that is.
 */
export default function FSACompositeProductAIAdjustHintSheet({
  split,
  adjusted,
  onConfirmed,
  onDone,
}: Props) {
  const style = useStyle(styles);
  const coinId = split[0]?.product.coin ?? '';
  const { st, plainAmount, formatAmount } = useCoinFormatters(coinId);
  const droppedEntry = split.at(-1);
  if (!droppedEntry) return null;
  return (
    <SheetFrame
      title={st('fsa_composite_adjust_title')}
      onClose={onDone}
      actions={[
        { text: st('button_cancel'), onPress: onDone },
        {
          text: st('fsa_composite_adjust_go_on'),
          onPress: () => {
            onDone();
            onConfirmed();
          },
        },
      ]}
    >
      <View style={style.content}>
        <Text style={style.text}>
          {st('fsa_composite_adjust_text', {
            name: droppedEntry.product.product_name,
            min: formatAmount(minAmountOf(droppedEntry.product)),
            rest: formatAmount(droppedEntry.amount),
            total: formatAmount(totalOf(adjusted)),
          })}
        </Text>
        <View style={style.row}>
          <Text style={[style.title, style.first]}>{st('trade_product')}</Text>
          <Text style={[style.title, style.figure]}>{st('fsa_composite_adjusted')}</Text>
          <Text style={[style.title, style.figure]}>{st('fsa_composite_recommended')}</Text>
        </View>
        {split.map(({ product, amount: proposedAmount }, i) => (
          <View key={product.product_id} style={style.row}>
            <Text style={[style.value, style.first]}>{product.product_name}</Text>
            <Text style={[style.value, style.figure]}>{plainAmount(adjusted[i]?.amount ?? 0)}</Text>
            <Text style={[style.value, style.figure, !adjusted[i] && style.dropped]}>
              {plainAmount(proposedAmount)}
            </Text>
          </View>
        ))}
      </View>
    </SheetFrame>
  );
}

const styles = createStyles((t) => ({
  content: { gap: 12 },
  text: { ...font.body, color: t.accent },
  row: { flexDirection: 'row', gap: 16 },
  first: { flex: 1 },
  figure: { width: '30%', textAlign: 'right' },
  title: { ...font.label, color: t.secondary },
  value: { ...font.body, color: t.accent, fontVariant: ['tabular-nums'] },
  dropped: { textDecorationLine: 'line-through', color: t.secondary },
}));
