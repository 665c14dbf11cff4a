import { Text, View } from 'react-native';
import { navigate } from '@/base/route/navigation';
import { createStyles, useStyle } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { VolatileText } from '@/component/text/VolatileText';
import { useAmountTexts } from '@/wallet/balances/accountCurrency';
import { useFigures } from '../../amounts';
import type { WalletBalance } from '../../terms';
import { Change } from '../../views/Change';
import { TokenName } from '../../views/TokenName';
import { useCoinListSortMethod } from './coinSorting';

/** A token in the user's wallet: its price, how much there is, and by what the list is sorted. */
export const WalletCoinItem = ({ item }: { item: WalletBalance }) => {
  const style = useStyle(styles);
  const figures = useFigures();
  const { valueText, hide } = useAmountTexts();
  const { key } = useCoinListSortMethod();
  const { token_address, price, price_24h, balance, value, cost, pnl } = item;
  return (
    <TouchableOpacity onPress={() => navigate('WalletCoinDetailPage', { token_address })} style={style.row}>
      <TokenName token={item} />
      <View style={style.price}>
        <Text numberOfLines={1} style={style.figure}>
          {figures.price(price)}
        </Text>
        <Change percent={price_24h} />
      </View>
      <View style={style.holding}>
        {key === 'pnl' ? (
          <VolatileText value={Number(pnl)} style={[style.figure, style.strong]}>
            {valueText(pnl, { sign: 'always' })}
          </VolatileText>
        ) : (
          <Text numberOfLines={1} style={[style.figure, style.strong]}>
            {valueText(key === 'cost' ? cost : value)}
          </Text>
        )}
        <Text numberOfLines={1} style={style.amount}>
          {hide(figures.amount(balance))}
        </Text>
      </View>
    </TouchableOpacity>
  );
};

const styles = createStyles((t) => ({
  row: {
    minHeight: 64,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 8,
    paddingHorizontal: 16,
    paddingVertical: 10,
  },
  price: { alignItems: 'flex-end', gap: 2 },
  holding: { minWidth: 88, alignItems: 'flex-end', gap: 2 },
  figure: { fontSize: 14, lineHeight: 20, color: t.accent, fontVariant: ['tabular-nums'] },
  strong: { fontWeight: '600' },
  amount: { fontSize: 12, lineHeight: 16, color: t.secondary, fontVariant: ['tabular-nums'] },
}));
