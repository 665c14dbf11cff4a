/*
 * Draws the rows of the three tabs in a wallet's profile: recent trades, holdings and activities.
 * Each exported item turns its record into a token, a time and three figures, and passes them to
 * `TradeCard`, which owns the layout and the actions. The wallet's address and whether it is the
 * user's own come from `CTXUserPage`, so the items must be rendered inside its provider. Values
 * stay raw until they reach a formatter here, as `ColoredProfit` needs the number behind the text.
 */
import { use } from 'react';
import { Text, View } from 'react-native';
import { navigate } from '@/base/route/navigation';
import { useNum } from '@/base/texts/numbers';
import { type PlainMessageId, useStr } from '@/base/texts/translate';
import { corner } from '@/base/theme/corner';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { useAgeText } from '@/community/views/useAgeText';
import { ShareButton } from '@/component/button/ShareButton';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { FigureGrid, type GridValue } from '@/component/row/FigureGrid';
import { TagView } from '@/component/text/TagView';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { useWalletFormatters } from '@/onchain/amounts';
import type { WalletToken } from '@/onchain/records/tokens';
import {
  type Holding,
  hasTrades,
  type WalletActivity,
  type WalletActivityEventType,
} from '@/onchain/records/traders';
import { useTrelmSharePictureHandler } from '@/onchain/share/useTrelmSharePictureHandler';
import { hideTokenInfo as isEthAddress } from '@/onchain/token/tokenFacts';
import { ColoredProfit } from '@/onchain/views/ColoredProfit';
import { TokenName } from '@/onchain/views/token/TokenName';
import { CopyButton } from './CopyButton';
import { CTXUserPage } from './userPage';

/**
 * What the three kinds of rows have in common. The grid is laid out for three figures, of which
 * the last is aligned to the right.
 */
interface Props {
  token: WalletToken;
  /** Time of the last activity, in seconds. */
  time: number;
  /**
   * Without it, no label is drawn above the time; only activities set one.
   */
  tag?: string;
  figures: readonly GridValue[];
  /**
   * False unless set, so a new kind of row has no share button until it asks for one.
   */
  canBeShared?: boolean;
}

/** Card about a token in a trader's wallet. Opens the wallet's trades of this token. */
const TradeCard = ({ token, time, tag, figures, canBeShared = false }: Props) => {
  const st = useStr();
  const style = useStyle(styles);
  const agoText = useAgeText();
  const share = useTrelmSharePictureHandler('personal');
  const { wallet_address, isOwn } = use(CTXUserPage);
  // `t`: the name of the address in the page's parameters.
  const { token_address: t, symbol } = token;
  // Opens the trades of this wallet in this token, so it needs both addresses. The button is
  // disabled if the token has none.
  const open = () => navigate('WalletDegenDetailPage', { maker: wallet_address, t });
  // The tools stand beside the large button and not inside it, so that copying or sharing doesn't
  // also open the trades. The time is left out if it is zero or missing, as it would otherwise
  // show an age counted from 1970. It arrives in seconds, while `agoText` is given milliseconds:
  // 1,700,000,000 becomes 1,700,000,000,000.
  return (
    <View style={style.card}>
      <TouchableOpacity disabled={!t} onPress={open} style={style.mainButton}>
        <View style={style.header}>
          <TokenName token={token} iconSize={32} />
          <View style={style.end}>
            {tag !== undefined && <TagView style={style.tag}>{tag}</TagView>}
            {time > 0 && <Text style={style.time}>{agoText(time * 1000)}</Text>}
          </View>
        </View>
        <FigureGrid figures={figures} />
      </TouchableOpacity>
      {t !== '' && (
        <View style={style.tools}>
          {/* ETH has no contract whose address could be copied. */}
          {!isEthAddress(t) && <CopyButton address={t} label={st('onchain_copy_contract', { symbol })} />}
          {canBeShared && <ShareButton isInline onPress={() => share({ wallet_address, token, isOwn })} />}
        </View>
      )}
    </View>
  );
};

/** `isLast`: in the last column of the grid, which is aligned to the right. */
const Profit = ({ usd, isLast = false }: { usd: string; isLast?: boolean }) => {
  // Takes the unformatted amount, since both the color and the signed text are derived from it. A
  // formatted text such as '+$7.30' would be no number.
  const style = useStyle(styles);
  const { dollars } = useWalletFormatters();
  return (
    <ColoredProfit value={usd} style={[style.gain, isLast && style.last]}>
      {dollars(usd, { sign: 'always' })}
    </ColoredProfit>
  );
};

/** A recently traded token with its profit. */
export const RecentItem = ({ item }: { item: Holding }) => {
  const st = useStr();
  const num = useNum();
  const { percent } = useWalletFormatters();
  // Both profits are strings, so `+` would join them instead of adding. As decimals, a realized
  // '10.5' and an unrealized '-3.2' give '7.3', without the rounding errors of binary fractions.
  const { token, last_active_timestamp, profit_percent, buys, sells } = item;
  // Like the return, this includes realized and unrealized profits.
  const profit = new SafeDecimal(item.realized_profit).plus(item.unrealized_profit).toFixed();
  // Sharing depends on whether the item has trades: a token that was merely received has no result
  // of trading to show.
  return (
    <TradeCard
      token={token}
      time={last_active_timestamp}
      canBeShared={hasTrades(item)}
      figures={[
        { title: st('onchain_trader_gain'), value: <Profit usd={profit} /> },
        { title: st('word_return'), value: percent(profit_percent) },
        { title: st('onchain_trader_buys_sells'), value: `${num(buys)} / ${num(sells)}` },
      ]}
    />
  );
};

/** A token in the wallet. */
export const HoldingItem = ({ item }: { item: Holding }) => {
  const st = useStr();
  const { amount, dollars } = useWalletFormatters();
  // Only the unrealized profit is used here, because the row is about what the wallet still holds.
  // For the same token, `RecentItem` can therefore show another amount, as it adds what was
  // realized by sales.
  const { token, last_active_timestamp, usd_value, balance, unrealized_profit } = item;
  return (
    <TradeCard
      token={token}
      time={last_active_timestamp}
      figures={[
        { title: st('onchain_deed_value'), value: dollars(usd_value) },
        { title: st('onchain_trade_amount'), value: amount(balance) },
        { title: st('onchain_deed_open_profit'), value: <Profit usd={unrealized_profit} isLast /> },
      ]}
    />
  );
};

/**
 * The `Record` type demands a text for each event type, so adding one to `WalletActivityEventType`
 * fails to compile until it has a text here. 'unknown' isn't among them and is handled in
 * `ActivityItem`.
 */
const events: Record<WalletActivityEventType, PlainMessageId> = {
  buy: 'onchain_deed_buy',
  sell: 'onchain_deed_sell',
  transferIn: 'onchain_received',
  transferOut: 'onchain_sent',
};

/** A transaction of the wallet. */
export const ActivityItem = ({ item }: { item: WalletActivity }) => {
  const st = useStr();
  // Kept as one object, unlike in the other items, because `amount` is also the name of a field of
  // the activity and would clash if both were destructured.
  const format = useWalletFormatters();
  const { token, timestamp, type, amount, price, cost_usd } = item;
  // An activity of unknown type still gets a row with its figures, just with '--' as its tag, so
  // the list shows no gap in the wallet's history.
  return (
    <TradeCard
      token={token}
      time={timestamp}
      tag={type === 'unknown' ? '--' : st(events[type])}
      figures={[
        { title: st('onchain_trade_amount'), value: format.amount(amount) },
        { title: st('word_price'), value: format.price(price) },
        { title: st('onchain_deed_value'), value: format.dollars(cost_usd) },
      ]}
    />
  );
};

/**
 * `card` is a row: `mainButton` takes all the width that the column of tools leaves. In that
 * column, `space-between` puts the copy button at the top and the share button at the bottom; if
 * there is only one, it sits at the top.
 */
const styles = createStyles((t) => ({
  card: {
    flexDirection: 'row',
    gap: 12,
    marginHorizontal: 16,
    marginBottom: 8,
    padding: 12,
    borderRadius: corner.card,
    backgroundColor: t.bgSub,
  },
  mainButton: { flex: 1, gap: 12 },
  tools: { justifyContent: 'space-between', paddingVertical: 8 },
  header: { flexDirection: 'row', alignItems: 'center', gap: 12 },
  end: { alignItems: 'flex-end', gap: 2 },
  tag: { alignSelf: 'flex-end', backgroundColor: t.divider },
  time: { ...font.label, color: t.secondary },
  gain: { ...font.label, fontWeight: '600', fontVariant: ['tabular-nums'] },
  last: { textAlign: 'right' },
}));
