/*
 * Lays out a token's image next to two lines: the symbol with its warning signs, and a detail
 * below. The address, symbol, name and logo are required, while the flags are optional, so that
 * lists without them can use the same component. Symbol and detail both go through `TokenText`,
 * which keeps them on one line and handles quoted names.
 */
import Lock from 'lucide-react-native/icons/lock';
import TriangleAlert from 'lucide-react-native/icons/triangle-alert';
import { View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { AddressUtils } from '@/onchain/address';
import type { RankedToken } from '@/onchain/records/rankedTokens';
import { ETH_ADDRESS, type WalletToken } from '@/onchain/records/tokens';
import { HotTag3 } from './HotTag3';
import { TokenText } from './TokenText';
import { WalletIconCoin } from './WalletIconCoin';

/** Fields that all lists of tokens have. */
export type NamedToken = Pick<WalletToken, 'token_address' | 'symbol' | 'name' | 'logo'> &
  Partial<Pick<RankedToken, 'is_show_alert' | 'hot_level' | 'is_liquidity_locked'>>;

interface Props {
  token: NamedToken;
  /** The line below. By default the contract's address, as fake tokens copy symbols, or the name for ETH, which has none. */
  detail?: string;
  /**
   * Width and height of the image. The texts don't scale with it.
   */
  iconSize?: number;
}

/** A token at the start of a row: its image, symbol, warnings and contract. */
export const TokenName = ({ token, detail, iconSize = 36 }: Props) => {
  const st = useStr();
  const style = useStyle(styles);
  const { error, green } = useTheme();
  // Flags that a list doesn't deliver count as no warning and as level 0, for which `HotTag3`
  // renders nothing.
  const { token_address, symbol, name, is_show_alert = false, hot_level = 0 } = token;
  // ETH is recognized by its address, not by its symbol: a token that merely calls itself ETH
  // still gets its contract's address here. This text is used only if the caller gives no
  // `detail`.
  const defaultDetail = token_address === ETH_ADDRESS ? name : AddressUtils.toDisplayString(token_address);
  return (
    <View style={style.row}>
      <WalletIconCoin token={token} size={iconSize} />
      <View style={style.words}>
        <View style={style.line}>
          <TokenText style={style.symbol}>{symbol}</TokenText>
          {token.is_liquidity_locked && (
            <Lock aria-label={st('onchain_token_liquidity_locked')} size={12} color={green} />
          )}
          {is_show_alert && <TriangleAlert aria-label={st('onchain_risky_token')} size={14} color={error} />}
          <HotTag3 level={hot_level} />
        </View>
        <TokenText style={style.detail}>{detail ?? defaultDetail}</TokenText>
      </View>
    </View>
  );
};

/**
 * `row` fills the width that its siblings leave, and `words` and `symbol` may shrink within it, so
 * a long symbol is cut instead of pushing the figures out of the row.
 */
const styles = createStyles((t) => ({
  row: { flex: 1, flexDirection: 'row', alignItems: 'center', gap: 12 },
  words: { flexShrink: 1, gap: 2 },
  line: { flexDirection: 'row', alignItems: 'center', gap: 4 },
  symbol: { flexShrink: 1, ...font.large, fontWeight: '600', color: t.accent },
  detail: { ...font.label, color: t.secondary, fontVariant: ['tabular-nums'] },
}));
