/*
 * Shows a section of token cards, each with the token's icon and symbol, the dollars spent on it
 * and the number of wallets buying it. The platform decides both how many cards are built and
 * which container holds them: a wrapping grid on Android, a horizontal scroll view elsewhere. A
 * tap on a card opens the token's page by its address.
 */
import { ScrollView, Text, View } from 'react-native';
import { navigate } from '@/base/route/navigation';
import { useStr } from '@/base/texts/translate';
import { corner } from '@/base/theme/corner';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { useWalletFormatters } from '@/onchain/amounts';
import type { GatheredToken } from '@/onchain/records/rankedTokens';
import { TokenText } from '@/onchain/views/token/TokenText';
import { WalletIconCoin } from '@/onchain/views/token/WalletIconCoin';
import { Constants } from '@/platform/build/constants';
import { Section } from './Section';

/** For Android, whose design has two rows with two cards each. On other platforms, all cards are in one scrollable row. */
const maxCards = 4;

const DegenOverviewBannerItemView = ({ token }: { token: GatheredToken }) => {
  const st = useStr();
  const style = useStyle(styles);
  const format = useWalletFormatters();
  const { token_address, symbol, buy_usd, wallet_count } = token;
  return (
    <TouchableOpacity
      onPress={() => navigate('WalletCoinDetailPage', { token_address })}
      style={[style.card, Constants.isAndroid && style.half]}
    >
      <View style={style.line}>
        <WalletIconCoin token={token} size={24} />
        <TokenText style={style.symbol}>{symbol}</TokenText>
      </View>
      <View>
        <Text numberOfLines={1} style={style.value}>
          {format.dollars(buy_usd, { short: true })}
        </Text>
        <Text numberOfLines={1} style={style.wallets}>
          {st('onchain_gathering_wallets', { count: wallet_count })}
        </Text>
      </View>
    </TouchableOpacity>
  );
};

/** Tokens that several successful wallets are buying, with the total value of these purchases. */
export const WalletDegenOverviewBanner = ({ tokens }: { tokens: readonly GatheredToken[] }) => {
  const st = useStr();
  const style = useStyle(styles);
  // Without tokens the title disappears too, instead of standing above an empty row. The hooks
  // come first, as they have to run in each render.
  if (!tokens.length) return null;
  // Android takes the first four in the order received, so the caller's order decides which tokens
  // are dropped there. Elsewhere the list isn't cut.
  const cards = (Constants.isAndroid ? tokens.slice(0, maxCards) : tokens).map((token) => (
    <DegenOverviewBannerItemView key={token.token_address} token={token} />
  ));
  // In the scroll view, the row layout has to be the style of the content container, because the
  // cards are laid out in that and not in the scroll view itself.
  return (
    <Section title={st('trade_wallet_smart_fomo')}>
      {Constants.isAndroid ? (
        <View style={[style.cards, style.grid]}>{cards}</View>
      ) : (
        <ScrollView horizontal showsHorizontalScrollIndicator={false} contentContainerStyle={style.cards}>
          {cards}
        </ScrollView>
      )}
    </Section>
  );
};

/**
 * `half` comes after `card` in the style array, so its automatic width replaces the 152. With a
 * basis of 40%, two cards and the gap fit in a row, while a third would bring it to 120% and
 * wraps. The cards then grow to fill their row, so that of three cards the last takes the full
 * width.
 */
const styles = createStyles((t) => ({
  cards: { flexDirection: 'row', gap: 8, paddingHorizontal: 16 },
  grid: { flexWrap: 'wrap' },
  card: {
    width: 152,
    minHeight: 100,
    justifyContent: 'space-between',
    padding: 12,
    borderRadius: corner.card,
    backgroundColor: t.bgSub,
  },
  half: { width: 'auto', flexGrow: 1, flexBasis: '40%' },
  line: { flexDirection: 'row', alignItems: 'center', gap: 8 },
  symbol: { flexShrink: 1, ...font.body, fontWeight: '600', color: t.accent },
  value: { ...font.large, fontWeight: '600', color: t.accent, fontVariant: ['tabular-nums'] },
  wallets: { ...font.label, color: t.secondary },
}));
