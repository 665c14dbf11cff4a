/*
 * Draws a shared rebalancing bot as a paper ticket: its owner, number of coins and state above the
 * tear line, its coins below. The card loads the bot by its share id and splits the order into
 * coins with their shares. Each coin found in the catalogue becomes a `Coin`, which reads its own
 * two prices and shows the change through `Row`. The order's timestamp serves both as the
 * displayed date and as the time of the start prices.
 */
import type { ReactNode } from 'react';
import { Text, View } from 'react-native';
import Svg, { Line, Path } from 'react-native-svg';
import { useNum } from '@/base/texts/numbers';
import { useLocale, useStr } from '@/base/texts/translate';
import { corner } from '@/base/theme/corner';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { percentText, unknownText } from '@/bot/card/figureTexts';
import { coinSharesOf } from '@/bot/rebalance/compareEditInfo';
import { useShareInfoById } from '@/bot/share/useShareInfoById';
import { cleanName } from '@/community/people/isolatedName';
import { toPerson } from '@/community/people/person';
import { UserAvatar } from '@/community/views/UserAvatar';
import { GradientFill } from '@/component/drawing/GradientFill';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import { useSymbolPrice } from '@/market/chart/candles/useSymbolPrice';
import { useDisplayedTicker } from '@/market/ticker/useDisplayedTicker';
import { useDateFormatter } from '@/network/date/DateFormatter';

/** Colours of the card, which looks like a paper ticket, in light and dark mode. */
const ticketText = '#FFEAC7';
const ticketBackground = ['#4A3B30', '#1E1B1C'] as const;
/** Diameter of the notches at both ends of the ticket's tear line. */
const notch = 10;

/**
 * The children are placed inside a `Text`, so pass text here, not views.
 */
const Row = ({ label, children }: { label: string; children: ReactNode }) => {
  const style = useStyle(styles);
  return (
    <View style={style.row}>
      <Text style={[style.text, style.label]}>{label}</Text>
      <Text style={style.text}>{children}</Text>
    </View>
  );
};

interface CoinProps {
  pair: ExchangeSymbol;
  /** Formatted share of the portfolio, such as "50%". */
  share: string;
  /** Start of the bot in milliseconds. */
  since: number;
}

/** Price change of a coin since the bot started. */
const Coin = ({ pair, share, since }: CoinProps) => {
  // Updates the formatted percentage after a change of language.
  useLocale();
  // The price at the bot's start is the base of the comparison, so `since` must be that start and
  // not the time when the bot was shared.
  const startPrice = useSymbolPrice(pair.base, pair.quote, since).value;
  const currentPrice = useDisplayedTicker(pair)?.latest;
  // A start price of 200 and a current one of 250 give (250 / 200 - 1) * 100 = 25; a current price
  // of 150 gives -25. A missing or zero price shows the placeholder, which also prevents a
  // division by zero. The change isn't weighted by `share`, so it isn't the coin's part in the
  // bot's profit.
  return (
    <Row label={`${pair.baseDisplay} ${share}`}>
      {startPrice && currentPrice ? percentText((currentPrice / startPrice - 1) * 100) : unknownText}
    </Row>
  );
};

/** Owner and coins of a shared rebalancing bot, with their price changes since its start. */
export const BotMultiCoinsInfoCard = ({ shareId }: { shareId: string }) => {
  const st = useStr();
  const num = useNum();
  const style = useStyle(styles);
  const { isLight } = useTheme();
  const { year_day: dayText } = useDateFormatter();
  const { shareInfo } = useShareInfoById({ id: shareId });
  const order = shareInfo?.parseOrder;
  // Nothing is drawn until the share is loaded, or if its order isn't a rebalancing bot. The
  // return has to follow all hooks above, as their number must not change between renders.
  if (!shareInfo || !order?.exchangeSROrder) return null;
  const sharer = toPerson(shareInfo, shareInfo.user_id);
  const coins = coinSharesOf(order.exchangeSROrder, order.quote);
  // Shared by both halves and the notches, so that their lines read as one outline.
  const border = { borderColor: isLight ? '#A6A6A6' : '#5C6068' };
  // The four waves are one curve moved down in steps of 10: for an offset of 10, it runs from (0,
  // 10) to (134, 40). The notches are full circles in the page's colour, shifted outwards by half
  // their diameter, 5. The card's `overflow: 'hidden'` cuts off the outer halves, so the ticket
  // looks punched at both edges.
  return (
    <View style={style.card}>
      <GradientFill colors={ticketBackground} end={[1, 1]} />
      <Svg aria-hidden width={134} height={76} style={style.image}>
        {[0, 10, 20, 30].map((offset) => (
          <Path
            key={offset}
            d={`M0 ${offset}C40 ${offset + 50} 80 ${offset - 30} 134 ${offset + 30}`}
            fill="none"
            stroke={ticketText}
            strokeOpacity={0.16}
          />
        ))}
      </Svg>
      <View style={[style.upper, border]}>
        <View style={style.face}>
          <UserAvatar person={sharer} size={34} />
        </View>
        <View style={style.texts}>
          <Text numberOfLines={1} style={style.name}>
            {cleanName(sharer.name) || unknownText}
          </Text>
          <View style={style.line}>
            <Text style={style.info}>{st('rebalance_shared_coins', { count: coins.length })}</Text>
            <View style={style.bar} />
            <Text style={style.info}>
              {st(order.isRunning ? 'rebalance_shared_running' : 'bot_card_ended')}
            </Text>
          </View>
        </View>
      </View>
      <View style={style.tear}>
        <View style={[style.notch, border, { start: -notch / 2 }]} />
        <Svg width="94%" height={1}>
          <Line x2="100%" y1={0.5} y2={0.5} stroke="#F2F4F7" strokeOpacity={0.4} strokeDasharray="4 3" />
        </Svg>
        <View style={[style.notch, border, { end: -notch / 2 }]} />
      </View>
      <View style={[style.lower, border]}>
        <Text style={[style.text, style.label]}>
          {st('rebalance_shared_since', { date: dayText(order.timestamp) })}
        </Text>
        {coins.map(({ key, percent }) => {
          // Can be missing for a coin that the catalogue doesn't know. Its row is then left out,
          // as there is no pair to read prices for.
          const pair = SymbolDataProvider.getSymbol(key);
          // `percent` counts from 0 to 100, but the percent style expects a fraction: 50 becomes
          // 0.5 and is shown as 50%.
          const share = num(Number(percent) / 100, { style: 'percent', precision: 2 });
          // A component for each coin, because the price hooks can't be called in a loop whose
          // length depends on the loaded bot.
          return pair && <Coin key={key} pair={pair} share={share} since={order.timestamp} />;
        })}
      </View>
    </View>
  );
};

/**
 * `upper` has no bottom border and `lower` no top border, which leaves the outline open at the
 * tear line between them. `tear` is as high as a notch, so the circles fit exactly. The radius of
 * `face` is half of the avatar's 34 plus a border of 1 on both sides; adjust it together with the
 * avatar's size. `start` and `end` mirror the ticket in right-to-left languages.
 */
const styles = createStyles((t) => ({
  card: { borderRadius: corner.control, overflow: 'hidden' },
  image: { position: 'absolute', top: 0, end: 0 },
  upper: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    padding: 16,
    paddingBottom: 8,
    borderWidth: 0.5,
    borderBottomWidth: 0,
    borderTopStartRadius: 8,
    borderTopEndRadius: 8,
  },
  face: { borderWidth: 1, borderRadius: 18, borderColor: '#FFFFFF' },
  texts: { flex: 1, gap: 4 },
  name: { ...font.body, fontWeight: '800', color: ticketText },
  line: { flexDirection: 'row', alignItems: 'center' },
  info: { ...font.label, color: ticketText },
  bar: { width: 1, height: 5.5, marginHorizontal: 9, backgroundColor: ticketText },
  tear: { height: notch, alignItems: 'center', justifyContent: 'center' },
  notch: {
    position: 'absolute',
    width: notch,
    height: notch,
    borderRadius: notch / 2,
    borderWidth: 0.5,
    backgroundColor: t.bg,
  },
  lower: {
    gap: 6,
    padding: 16,
    paddingTop: 8,
    borderWidth: 0.5,
    borderTopWidth: 0,
    borderBottomStartRadius: 8,
    borderBottomEndRadius: 8,
  },
  row: { flexDirection: 'row', justifyContent: 'space-between', gap: 16 },
  text: { ...font.label, color: ticketText, fontVariant: ['tabular-nums'] },
  label: { opacity: 0.6 },
}));
