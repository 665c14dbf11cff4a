import TriangleAlert from 'lucide-react-native/icons/triangle-alert';
import { Text, View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { AddressUtils } from '@/onchain/address';
import { ETH_ADDRESS, type WalletToken } from '@/onchain/records/tokens';
import { HotTag3 } from './HotTag3';
import { WalletIconCoin } from './WalletIconCoin';

/** What is known of a token wherever it is listed. */
export type NamedToken = Pick<WalletToken, 'token_address' | 'symbol' | 'name' | 'logo'> &
  Partial<Pick<WalletToken, 'is_show_alert' | 'hot_level'>>;

interface Props {
  token: NamedToken;
  /** The line below; the token's contract, unless said, which is all that tells it from its copies. */
  detail?: string;
  iconSize?: number;
}

/** A token at the beginning of a row: its picture, its symbol with what is to be known of it, and its contract. */
export const TokenName = ({ token, detail, iconSize = 36 }: Props) => {
  const st = useStr();
  const style = useStyle(styles);
  const { error } = useTheme();
  const { token_address, symbol, name, is_show_alert = false, hot_level = 0 } = token;
  const contract = token_address === ETH_ADDRESS ? name : AddressUtils.toDisplayString(token_address);
  return (
    <View style={style.row}>
      <WalletIconCoin token={token} size={iconSize} />
      <View style={style.words}>
        <View style={style.line}>
          <Text numberOfLines={1} style={style.symbol}>
            {symbol || '--'}
          </Text>
          {is_show_alert && <TriangleAlert aria-label={st('onchain_risky_token')} size={14} color={error} />}
          <HotTag3 level={hot_level} />
        </View>
        <Text numberOfLines={1} style={style.detail}>
          {detail ?? contract}
        </Text>
      </View>
    </View>
  );
};

const styles = createStyles((t) => ({
  row: { flex: 1, flexDirection: 'row', alignItems: 'center', gap: 12 },
  words: { flexShrink: 1, gap: 2 },
  line: { flexDirection: 'row', alignItems: 'center', gap: 4 },
  symbol: { flexShrink: 1, ...font.large, fontWeight: '600', color: t.accent },
  detail: { ...font.label, color: t.secondary, fontVariant: ['tabular-nums'] },
}));
