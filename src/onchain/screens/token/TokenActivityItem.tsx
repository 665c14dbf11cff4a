/*
 * Draws one trade as a card: the trader and the trade's age on top, the kind of trade with its
 * value in dollars below, and amount and price beside it. Numbers are formatted before the layout,
 * while the titles of the rows are kept as text keys and translated during rendering. A press
 * opens the trader's page for this token, at this trade.
 */
import { Text, View } from 'react-native';
import { navigate } from '@/base/route/navigation';
import { useStr } from '@/base/texts/translate';
import { corner } from '@/base/theme/corner';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { useAgeText } from '@/community/views/useAgeText';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { useWalletFormatters } from '@/onchain/amounts';
import type { WalletTrade } from '@/onchain/records/traders';
import { useTraderName } from '@/onchain/trader/traderName';
import { TraderAvatar } from '@/onchain/views/trader/TraderAvatar';
import { TradeStatus } from '@/onchain/views/trader/TradeStatus';
import { WalletTagsGroupView } from '@/onchain/views/trader/WalletTagsGroupView';

/** One row in a token's list of recent trades by well-known traders: experts, funds, and wallets with high profits. */
export const TokenActivityItem = ({ trade }: { trade: WalletTrade }) => {
  const st = useStr();
  const style = useStyle(styles);
  const format = useWalletFormatters();
  // Returns a function that turns a time in milliseconds into an age. The trade's timestamp is in
  // seconds, hence the factor of 1000 below: 1700000000 becomes 1700000000000.
  const agoText = useAgeText();
  // Takes the address as well as the profile, as the name is determined from both.
  const name = useTraderName()(trade.maker, trade.maker_info);
  const { maker, maker_info, token, trade_id, timestamp, amount, price, cost_usd } = trade;
  // Pairs of a text key and a formatted value. With "as const", the keys keep their literal types,
  // which lets st check them, and the pairs stay tuples. Without it, the title would widen to
  // string. The keys also serve as React keys, so they have to differ.
  const rows = [
    ['onchain_trade_amount', format.amount(amount)],
    ['word_price', format.price(price)],
  ] as const;
  // The trade's ID is passed along with trader and token, whereas HolderItem opens the same page
  // without one.
  return (
    <TouchableOpacity
      onPress={() => navigate('WalletDegenDetailPage', { maker, t: token.token_address, trade_id })}
      style={style.card}
    >
      <View style={style.header}>
        <TraderAvatar trader={maker_info} size={20} />
        <Text numberOfLines={1} style={style.name}>
          {name}
        </Text>
        <WalletTagsGroupView
          // Without profit and followers, as space is limited.
          trader={{ tag: maker_info.tag }}
        />
        <Text style={style.ago}>{agoText(timestamp * 1000)}</Text>
      </View>
      <View style={style.body}>
        <View style={style.side}>
          <TradeStatus trade={trade} />
          <Text numberOfLines={1} style={style.cost}>
            {format.dollars(cost_usd, { short: true })}
          </Text>
        </View>
        <View style={style.rows}>
          {rows.map(([title, value]) => (
            <View key={title} style={style.row}>
              <Text style={style.title}>{st(title)}</Text>
              <Text numberOfLines={1} style={style.value}>
                {value}
              </Text>
            </View>
          ))}
        </View>
      </View>
    </TouchableOpacity>
  );
};

/**
 * The automatic start margin of ago moves it to the end of the line, whatever the length of the
 * name, and the name shrinks first if space runs out. The minimum width of side lets amount and
 * price start at the same position in neighboring cards, unless a dollar value needs more than a
 * quarter of the width.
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
  header: { flexDirection: 'row', alignItems: 'center', gap: 8 },
  name: { flexShrink: 1, ...font.body, fontWeight: '600', color: t.accent },
  ago: { marginStart: 'auto', ...font.label, color: t.secondary },
  body: { flexDirection: 'row', gap: 16 },
  side: { minWidth: '25%', gap: 2 },
  cost: { ...font.large, fontWeight: '600', color: t.accent, fontVariant: ['tabular-nums'] },
  rows: { flex: 1, gap: 4 },
  row: { flexDirection: 'row', justifyContent: 'space-between', gap: 8 },
  title: { ...font.label, color: t.secondary },
  value: { flexShrink: 1, ...font.label, color: t.accent, fontVariant: ['tabular-nums'] },
}));
