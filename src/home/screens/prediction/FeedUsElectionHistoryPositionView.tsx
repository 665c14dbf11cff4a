/*
 * Loads one order by its id and shows it as a card with outcome, profit, key figures and a
 * copyable id. The order names only the token it bought, so the market's title, end time and
 * current price are looked up in the markets that the caller passes. Until the order is there, the
 * card is an empty frame or, after an error, a retry button. Unknown figures appear as "--", which
 * keeps them apart from a real zero.
 */
import Copy from 'lucide-react-native/icons/copy';
import { Text, View } from 'react-native';
import { useNum } from '@/base/texts/numbers';
import { type PlainMessageId, useLocale, useStr } from '@/base/texts/translate';
import { corner } from '@/base/theme/corner';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { Card } from '@/component/layout/Card';
import { LoadErrorButton } from '@/component/loading/LoadErrorButton';
import { copyText } from '@/component/toast/copyText';
import { now } from '@/network/clock/now';
import { useDateFormatter } from '@/network/date/DateFormatter';
import { useQuery } from '@/network/query/useQuery';
import { FeedUsElectionPositionGridView } from './FeedUsElectionPositionGridView';
import { type PredictMarket, predictOrder } from './PredictOnChainAPI';
import type { OrderStatus } from './TPredictOnChain';

/**
 * Many steps of an order share one text, as users needn't tell them apart. The `Record` type makes
 * the compiler demand a text for each `OrderStatus`, so a new status can't be forgotten here.
 */
const statusTexts: Record<OrderStatus, PlainMessageId> = {
  buy: 'predict_status_buying',
  buying: 'predict_status_buying',
  buy_invest: 'predict_status_buying',
  buy_investing: 'predict_status_buying',
  buy_adjust: 'predict_status_buying',
  buy_adjusting: 'predict_status_buying',
  buy_finished: 'predict_status_held',
  buy_redeem: 'predict_status_redeeming',
  buy_redeeming: 'predict_status_redeeming',
  sell: 'predict_status_selling',
  selling: 'predict_status_selling',
  sell_adjust: 'predict_status_selling',
  sell_adjusting: 'predict_status_selling',
  sell_finished: 'predict_status_sold',
  sell_partial_finished: 'predict_status_partly_sold',
  sell_redeem: 'predict_status_redeeming',
  sell_redeeming: 'predict_status_redeeming',
  failed: 'predict_status_failed',
  failed_waiting_handle: 'predict_status_failed_open',
};

interface Props {
  /**
   * Used to load the order, and also shown and copied as it is.
   */
  orderId: string;
  /**
   * The order's token is searched in these. A list without it is allowed and only leaves out the
   * market's details.
   */
  markets: readonly PredictMarket[];
}

/** State and profit of one of the user's orders in a prediction market. Despite the name, for markets of all subjects. */
export const FeedUsElectionHistoryPositionView = ({ orderId, markets }: Props) => {
  const st = useStr();
  const num = useNum();
  const locale = useLocale();
  const style = useStyle(styles);
  const { increase, decrease, secondary } = useTheme();
  const { year_day } = useDateFormatter();
  // Each card loads its own order, so a failure replaces just this card by a retry button.
  const { data: order, error, refetch } = useQuery(predictOrder(orderId));
  // The order is checked before the error, so an error matters only while there is no order to
  // show.
  if (!order) {
    if (error) return <LoadErrorButton onRetry={() => void refetch()} />;
    // The fixed height reserves room, so the rows below move less when the order arrives.
    return <Card style={[style.card, { height: 148 }]} />;
  }
  const { status, amount, shares, price, profit, createTime, tokenAlias } = order;
  // An order buys shares of one outcome of a market. Each outcome has its own token.
  const isOrderedToken = (token: PredictMarket['tokens'][number]) => token.tokenAlias === tokenAlias;
  // First finds the market that has the token, then the token within it. If no market matches,
  // both are undefined: the name falls back to the alias, the current price is "--", and neither
  // the title nor the stamp is shown.
  const market = markets.find(({ tokens }) => tokens.some(isOrderedToken));
  const token = market?.tokens.find(isOrderedToken);
  // A market without an end time never counts as expired. The clock is read while rendering, so
  // the stamp appears with the next render after the end, not at that very moment.
  const isExpired = Boolean(market?.endTime && market.endTime < now());
  // Tests for undefined and NaN explicitly, because a plain truthiness check would also turn a
  // real 0 into "--".
  const figure = (value: number | undefined, precision: number) =>
    value === undefined || Number.isNaN(value) ? '--' : num(value, { precision, pad: true });
  // An order with 0 shares has bought nothing yet, so its price is only the planned one, and isn't shown. If it has failed, nothing
  // was paid either, so its amount isn't shown.
  const hasShares = shares !== 0;
  // Only exactly 0 hides the price. If the number of shares is NaN, `hasShares` is true and the
  // price stays visible.
  const paidPrice = hasShares ? price : undefined;
  // With 0 shares and an amount of 20, an order that is still buying shows 20, while a failed one
  // shows "--". The amount itself stays unchanged for the percentage below.
  const paidAmount = hasShares || status !== 'failed' ? amount : undefined;
  // NaN stands for an unknown profit. It must be caught here, as it would otherwise reach the
  // formatter and the division by the amount.
  const isProfitKnown = !Number.isNaN(profit);
  // A profit of 0 is known but gets no colour, as it is neither gain nor loss. For example, a
  // profit of -5 on an amount of 20 takes the `decrease` colour and is shown with -5 / 20 = -25%.
  // The percentage is left out unless the amount is above 0, which avoids dividing by zero.
  const color = isProfitKnown && profit ? { color: profit < 0 ? decrease : increase } : undefined;
  const copy = () => copyText(orderId);
  return (
    <Card style={style.card}>
      <View style={style.header}>
        <View style={style.words}>
          <Text style={style.name}>{token?.outcome ?? tokenAlias ?? '--'}</Text>
          {market && <Text style={style.caption}>{market.title}</Text>}
        </View>
        <View style={style.result}>
          <Text style={[style.name, style.number, color]}>
            {isProfitKnown ? num(profit, { precision: 2, pad: true, sign: 'always' }) : '--'}
          </Text>
          <Text style={[style.caption, style.number]}>
            {isProfitKnown && amount > 0 && (
              <Text style={color}>
                {`${num(profit / amount, { style: 'percent', precision: 2, pad: true, sign: 'always' })} `}
              </Text>
            )}
            {st('word_profit')}
          </Text>
        </View>
      </View>
      <FeedUsElectionPositionGridView
        items={[
          { title: st('predict_invested'), value: figure(paidAmount, 2) },
          { title: st('predict_shares'), value: figure(shares, 2) },
          { title: st('predict_price'), value: figure(paidPrice, 3) },
          { title: st('word_status'), value: status ? st(statusTexts[status]) : '--' },
          { title: st('predict_date'), value: createTime ? year_day(createTime) : '--' },
          { title: st('predict_price_now'), value: figure(token?.price, 3) },
        ]}
      />
      <TouchableOpacity aria-label={st('predict_copy_id')} hitSlop={8} onPress={copy} style={style.id}>
        <Text style={style.caption}>{orderId}</Text>
        <Copy size={12} color={secondary} />
      </TouchableOpacity>
      {isExpired && (
        <View pointerEvents="none" style={style.stamp}>
          <Text style={[style.stampText, locale === 'en' && { fontSize: 13 }]}>{st('predict_expired')}</Text>
        </View>
      )}
    </Card>
  );
};

/**
 * The stamp is positioned absolutely, so it lies over the card without taking up room, and its
 * `pointerEvents` of "none" lets taps through to what is beneath. `end` instead of `right` makes
 * it follow the reading direction. Digits of equal width keep the profit figures steady when they
 * change.
 */
const styles = createStyles((t) => ({
  card: { marginHorizontal: 16, marginTop: 12, gap: 0, padding: 16 },
  header: { flexDirection: 'row', justifyContent: 'space-between', gap: 16 },
  words: { flex: 1 },
  result: { alignItems: 'flex-end' },
  name: { ...font.large, fontWeight: '600', color: t.accent },
  number: { fontVariant: ['tabular-nums'] },
  caption: { ...font.tag, color: t.secondary },
  id: { alignSelf: 'flex-start', flexDirection: 'row', alignItems: 'center', gap: 4, marginTop: 12 },
  stamp: {
    position: 'absolute',
    end: 16,
    bottom: 8,
    paddingHorizontal: 8,
    borderWidth: 2,
    borderRadius: corner.tag,
    borderColor: '#7E7F8D',
    transform: [{ rotate: '-12deg' }],
  },
  stampText: { ...font.large, fontWeight: 'bold', color: '#7E7F8D' },
}));
