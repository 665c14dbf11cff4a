/*
 * Shows what identifies a token on the left, with its price and daily change on the right. It
 * holds no state and requests nothing, so new prices appear when the parent passes an updated
 * token.
 */
import TriangleAlert from 'lucide-react-native/icons/triangle-alert';
import { Text, View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { useWalletFormatters } from '@/onchain/amounts';
import type { WalletToken } from '@/onchain/records/tokens';
import { Change } from '@/onchain/views/Change';
import { HotTag3 } from '@/onchain/views/token/HotTag3';
import { TokenText } from '@/onchain/views/token/TokenText';
import { WalletIconCoin } from '@/onchain/views/token/WalletIconCoin';
import { ContractLine } from './ContractLine';

/**
 * Lists the fields that are needed here, so that callers can pass a larger record, as
 * CoinPageHeader does with a TokenDetail. WalletIconCoin receives the same reduced token, so a
 * field that it requires must be listed as well.
 */
type HeaderToken = Pick<
  WalletToken,
  'token_address' | 'symbol' | 'name' | 'logo' | 'price' | 'price_24h' | 'is_show_alert' | 'hot_level'
>;

/** Name and current price of the page's token. */
export const TokenHeader = ({ token }: { token: HeaderToken }) => {
  const st = useStr();
  const style = useStyle(styles);
  const { error } = useTheme();
  const format = useWalletFormatters();
  // `price_24h` is the price change within a day, in percent.
  const { token_address, symbol, name, price, price_24h, is_show_alert, hot_level } = token;
  // The warning sign depends on the token's alert flag, while the hot tag gets its level without a
  // condition here. ContractLine is used in its short form, and needs the name for ETH, where it
  // replaces the address.
  return (
    <View style={style.header}>
      <WalletIconCoin token={token} size={40} />
      <View style={style.words}>
        <View style={style.line}>
          <TokenText style={style.symbol}>{symbol}</TokenText>
          {is_show_alert && <TriangleAlert aria-label={st('onchain_risky_token')} size={16} color={error} />}
          <HotTag3 level={hot_level} />
        </View>
        <ContractLine token_address={token_address} name={name} />
      </View>
      <View style={style.end}>
        <Text numberOfLines={1} style={style.price}>
          {format.price(price)}
        </Text>
        <Change percent={price_24h} style={style.change} />
      </View>
    </View>
  );
};

/**
 * The middle column fills the free width, and the symbol in it can shrink, which leaves room for
 * the icons behind it and for the price.
 */
const styles = createStyles((t) => ({
  header: {
    minHeight: 64,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    paddingHorizontal: 16,
    paddingTop: 4,
    paddingBottom: 8,
  },
  words: { flex: 1, gap: 4 },
  line: { flexDirection: 'row', alignItems: 'center', gap: 4 },
  symbol: { flexShrink: 1, ...font.title, fontWeight: '600', color: t.accent },
  end: { alignItems: 'flex-end', gap: 2 },
  price: { ...font.title, fontWeight: '600', color: t.accent, fontVariant: ['tabular-nums'] },
  change: { ...font.body },
}));
