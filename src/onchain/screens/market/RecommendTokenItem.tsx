/*
 * Draws a card for a ranked token with its price, daily change and a star button. Pressing the
 * name opens the token's detail page, for which `token_address` is the only parameter. The star
 * gets the whole token and handles its own presses.
 */
import { Text, View } from 'react-native';
import { navigate } from '@/base/route/navigation';
import { corner } from '@/base/theme/corner';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { useWalletFormatters } from '@/onchain/amounts';
import type { RankedToken } from '@/onchain/records/rankedTokens';
import { Change } from '@/onchain/views/Change';
import { TokenName } from '@/onchain/views/token/TokenName';
import { TokenStar } from '@/onchain/views/token/TokenStar';

/** Suggests to follow a token. */
export const RecommendTokenItem = ({ token }: { token: RankedToken }) => {
  const style = useStyle(styles);
  const { price } = useWalletFormatters();
  const { token_address } = token;
  // Only the name is inside the touchable area. The star stays outside of it, so that pressing the
  // star doesn't also open the detail page.
  return (
    <View style={style.card}>
      <TouchableOpacity
        onPress={() => navigate('WalletCoinDetailPage', { token_address })}
        style={style.name}
      >
        <TokenName token={token} iconSize={28} />
      </TouchableOpacity>
      <View style={style.line}>
        <View style={style.figures}>
          <Text numberOfLines={1} style={style.price}>
            {price(token.price)}
          </Text>
          <Change
            // Despite its name, the price change of a day, in percent.
            percent={token.price_24h}
          />
        </View>
        <TokenStar token={token} />
      </View>
    </View>
  );
};

/**
 * In a wrapping row, a basis of 40% puts two cards side by side, since three would need 120%, and
 * `flexGrow` fills the rest. The card has no padding at the end or bottom, so the star can reach
 * the corner; the name and the figures bring their own.
 */
const styles = createStyles((t) => ({
  card: {
    flexGrow: 1,
    flexBasis: '40%',
    gap: 4,
    paddingTop: 12,
    paddingStart: 12,
    borderRadius: corner.card,
    backgroundColor: t.bgSub,
  },
  name: { minHeight: 44, paddingEnd: 12, flexDirection: 'row' },
  line: { flexDirection: 'row', alignItems: 'center' },
  figures: { flex: 1, gap: 2, paddingBottom: 8 },
  price: { ...font.body, fontWeight: '600', color: t.accent, fontVariant: ['tabular-nums'] },
}));
