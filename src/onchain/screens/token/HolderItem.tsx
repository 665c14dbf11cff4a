/*
 * Draws one card of the holders list on a token's page. The upper part shows who the holder is and
 * how much they own; the lower part appears if a cost or profit is known. The raw values of the
 * record are checked first and formatted afterwards, since the checks need numbers and not display
 * text. A press leads to the holder's trades with the same token.
 */
import { Text, View } from 'react-native';
import { navigate } from '@/base/route/navigation';
import { useStr } from '@/base/texts/translate';
import { corner } from '@/base/theme/corner';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { shareFormat } from '@/network/number/moneyFormat';
import { isKnownNumber, useWalletFormatters } from '@/onchain/amounts';
import type { TokenHolder } from '@/onchain/records/traders';
import { useTraderName } from '@/onchain/trader/traderName';
import { ColoredProfit } from '@/onchain/views/ColoredProfit';
import { TraderAvatar } from '@/onchain/views/trader/TraderAvatar';
import { WalletTagsGroupView } from '@/onchain/views/trader/WalletTagsGroupView';

/** Smallest displayed share, in percent. */
const minShownShare = 0.01;

interface Props {
  holder: TokenHolder;
  token_address: string;
}

/** A large holder of a token, with their share and, for traders, their profit. */
export const HolderItem = ({ holder, token_address: t }: Props) => {
  const st = useStr();
  const style = useStyle(styles);
  const format = useWalletFormatters();
  // The address is renamed to maker, which is the parameter name that the opened page expects.
  const { wallet_address: maker, share_percent, usd_value, avg_cost, profit_usd } = holder;
  // The hook returns a function, which is then called with the address and the record.
  const name = useTraderName()(maker, holder);
  // A share above 0 must not read "0%".
  const isTiny = Number(share_percent) > 0 && Number(share_percent) < minShownShare;
  // A share of 0.004 is tiny, so 0.01 is formatted in its place and the text below gets a "<" in
  // front. Shares of 0 and of exactly 0.01 aren't tiny and are formatted as they are. A share that
  // isn't numeric becomes NaN, fails both comparisons, and also reaches the formatter unchanged.
  const share = format.percent(isTiny ? minShownShare : share_percent, shareFormat);
  // One known value is enough to show both columns; the other value is then still passed to its
  // formatter. If neither is known, the whole lower part is left out.
  const isTrader = isKnownNumber(avg_cost) || isKnownNumber(profit_usd);
  // Without an address there is no trader to open, so the card can't be pressed then.
  return (
    <TouchableOpacity
      disabled={!maker}
      // Shows the holder's trades with this token, whose address is `t`.
      onPress={() => navigate('WalletDegenDetailPage', { maker, t })}
      style={style.card}
    >
      <View style={style.header}>
        <TraderAvatar trader={holder} size={40} />
        <View style={style.words}>
          <Text numberOfLines={1} style={style.name}>
            {name}
          </Text>
          <WalletTagsGroupView trader={holder} />
        </View>
        <View style={style.share}>
          <Text style={style.percent}>{isTiny ? `<${share}` : share}</Text>
          <Text style={style.title}>{format.dollars(usd_value, { short: true })}</Text>
        </View>
      </View>
      {isTrader && (
        <View style={style.facts}>
          <View style={style.fact}>
            <Text style={style.title}>{st('onchain_token_avg_cost')}</Text>
            <Text numberOfLines={1} style={style.value}>
              {format.price(avg_cost)}
            </Text>
          </View>
          <View style={[style.fact, style.last]}>
            <Text style={style.title}>{st('onchain_trader_gain')}</Text>
            <ColoredProfit value={profit_usd} style={style.gain}>
              {format.dollars(profit_usd, { short: true, sign: 'always' })}
            </ColoredProfit>
          </View>
        </View>
      )}
    </TouchableOpacity>
  );
};

/**
 * The words take the width that the avatar and the share leave, so a long name is cut off before
 * it can push the share out. Unlike value, gain sets no color, as ColoredProfit derives it from
 * the profit.
 */
const styles = createStyles((t) => ({
  card: {
    marginHorizontal: 16,
    marginVertical: 4,
    padding: 12,
    gap: 12,
    borderRadius: corner.card,
    backgroundColor: t.bgSub,
  },
  header: { flexDirection: 'row', alignItems: 'center', gap: 12 },
  words: { flex: 1, gap: 2 },
  name: { ...font.body, fontWeight: '600', color: t.accent },
  share: { alignItems: 'flex-end' },
  percent: {
    ...font.large,
    fontWeight: '600',
    color: t.accent,
    fontVariant: ['tabular-nums'],
  },
  facts: { flexDirection: 'row', gap: 8 },
  fact: { flex: 1, gap: 2 },
  last: { alignItems: 'flex-end' },
  title: { ...font.label, color: t.secondary, fontVariant: ['tabular-nums'] },
  value: { ...font.body, fontWeight: '600', color: t.accent, fontVariant: ['tabular-nums'] },
  gain: { ...font.body, fontWeight: '600', fontVariant: ['tabular-nums'] },
}));
