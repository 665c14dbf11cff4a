import { Text, View } from 'react-native';
import { navigate } from '@/base/route/navigation';
import { createStyles, useStyle } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { useFigures } from '../../amounts';
import type { WalletToken } from '../../terms';
import { Change } from '../../views/Change';
import { TokenName } from '../../views/TokenName';

interface Props {
  token: WalletToken;
  onOpen?: () => void;
}

/** A token that was found: its contract tells it from those that only bear its name. */
export const SearchCoinItem = ({ token, onOpen }: Props) => {
  const style = useStyle(styles);
  const { price } = useFigures();
  const open = () => {
    onOpen?.();
    navigate('WalletCoinDetailPage', { token_address: token.token_address });
  };
  return (
    <TouchableOpacity onPress={open} style={style.row}>
      <TokenName token={token} />
      <View style={style.figures}>
        <Text numberOfLines={1} style={style.price}>
          {price(token.price)}
        </Text>
        <Change percent={token.price_24h} />
      </View>
    </TouchableOpacity>
  );
};

const styles = createStyles((t) => ({
  row: {
    minHeight: 60,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    paddingHorizontal: 16,
    paddingVertical: 8,
  },
  figures: { alignItems: 'flex-end', gap: 2 },
  price: { fontSize: 14, lineHeight: 20, fontWeight: '600', color: t.accent, fontVariant: ['tabular-nums'] },
}));
