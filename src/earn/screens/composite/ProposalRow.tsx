import { Text, View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import type { CompositeInvestEntry } from '@/earn/composite/splitAmount';
import { figureColumn, PartRow } from './PartRow';
import { useCoinFormatters } from './useCoinFormatters';

/** Column titles for a list of `ProposalRow`s. */
export const ProposalColumns = ({ coin }: { coin: string }) => {
  const st = useStr();
  const style = useStyle(styles);
  return (
    <View style={style.row}>
      <Text style={[style.title, style.first]}>{st('trade_product')}</Text>
      <Text style={[style.title, style.column]}>
        {`${st('profit_preview_24h_title')} / ${st('fsa_composite_next_apr')}`}
      </Text>
      <Text style={[style.title, style.column]}>{`${st('fixed_deposit_invest_amount')} (${coin})`}</Text>
    </View>
  );
};

/** Proposed amount for a part of a portfolio, with its rates. */
export const ProposalRow = ({ entry: { product, amount } }: { entry: CompositeInvestEntry }) => {
  const { rates, plainAmount } = useCoinFormatters(product.coin);
  return (
    <PartRow
      product={product}
      // Without a coupon, `rates` doesn't use the user's data, but the type requires it.
      middle={rates({ product, userProduct: {} })}
      end={{ value: plainAmount(amount) }}
    />
  );
};

const styles = createStyles((t) => ({
  row: { flexDirection: 'row', alignItems: 'center', gap: 8, paddingHorizontal: 12 },
  title: { ...font.label, color: t.secondary },
  first: { flex: 1 },
  column: { width: figureColumn.width, textAlign: 'right' },
}));
