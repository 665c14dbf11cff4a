/*
 * Renders the top of the trader page: the token, the trade from which the page was opened, if any,
 * and the price chart. `DetailPageHeader` reduces the trader's activities to the marks that
 * `TokenKline` draws, and `OpenedTrade` formats the single trade.
 */
import { Text, View } from 'react-native';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { useAgeText } from '@/community/views/useAgeText';
import { useWalletFormatters } from '@/onchain/amounts';
import type { WalletToken } from '@/onchain/records/tokens';
import type { WalletActivity, WalletTrade } from '@/onchain/records/traders';
import { TokenHeader } from '@/onchain/screens/token/TokenHeader';
import { TokenKline } from '@/onchain/screens/token/TokenKline';
import { TradeStatus } from '@/onchain/views/trader/TradeStatus';

/** Trade from which the page was opened. */
const OpenedTrade = ({ trade }: { trade: WalletTrade }) => {
  const style = useStyle(styles);
  const format = useWalletFormatters();
  const agoText = useAgeText();
  // `timestamp` is in seconds and is multiplied by 1000 for `agoText`. The symbol comes from the
  // trade's own token record, not from the `token` of the header.
  const { price, amount, cost_usd, timestamp, token } = trade;
  return (
    <View style={style.trade}>
      <TradeStatus trade={trade}>
        <Text style={style.caption}>{`  ${agoText(timestamp * 1000)}`}</Text>
      </TradeStatus>
      <Text numberOfLines={1} style={style.price}>
        {format.price(price)}
      </Text>
      <Text numberOfLines={1} style={style.caption}>
        {`${format.amount(amount)} ${token.symbol} · ${format.dollars(cost_usd)}`}
      </Text>
    </View>
  );
};

interface Props {
  token: WalletToken;
  trade?: WalletTrade;
  /**
   * `undefined` until the list has loaded. The chart is then rendered without marks.
   */
  activities?: readonly WalletActivity[];
}

/** The token, with the trader's purchases and sales marked in the chart. */
export const DetailPageHeader = ({ token, trade, activities }: Props) => {
  // `flatMap` filters and converts in one pass: an empty array drops transfers and unknown types,
  // while an object is kept as one mark. A buy at 1700000000 seconds becomes `{ time:
  // 1700000000000, side: 'buy' }`.
  const trades = activities?.flatMap(({ type, timestamp }) =>
    type === 'buy' || type === 'sell' ? { time: timestamp * 1000, side: type } : [],
  );
  return (
    <View>
      <TokenHeader token={token} />
      {trade && <OpenedTrade trade={trade} />}
      <TokenKline token_address={token.token_address} name={token.symbol} trades={trades} />
    </View>
  );
};

const styles = createStyles((t) => ({
  trade: { gap: 2, paddingHorizontal: 16, paddingBottom: 12 },
  price: { ...font.figure, fontWeight: '600', color: t.accent, fontVariant: ['tabular-nums'] },
  caption: { ...font.label, fontWeight: '400', color: t.secondary },
}));
