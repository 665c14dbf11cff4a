/*
 * Shows a published bot as a card whose return follows live prices. The order comes in as a prop,
 * a hook subscribes to the tickers its profit depends on, and the recalculated bot supplies the
 * texts, the return and the price range. The settings get the original order instead, so that a
 * new price doesn't render them again. Pressing the upper part of the card opens the bot, while
 * the coin prices and the copy button sit outside that link and only appear for running bots.
 */
import { memo } from 'react';
import { Text, View } from 'react-native';
import { usePageActive } from '@/base/activity/usePageActive';
import { getOrderLastingTimeShortVersion } from '@/base/texts/lastingTime';
import { useNum } from '@/base/texts/numbers';
import { useLocale, useStr } from '@/base/texts/translate';
import { corner } from '@/base/theme/corner';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { isAwaitingTrigger } from '@/bot/card/botState';
import { catalogueNameOf } from '@/bot/card/catalogueName';
import { unknownText } from '@/bot/card/figureTexts';
import { tagsOf } from '@/bot/card/presentations';
import { isStartKnown, runningPeriodOf } from '@/bot/card/runningPeriod';
import { totalFigure } from '@/bot/card/totalFigures';
import { type Prices, pricedPairs } from '@/bot/live/botPrices';
import { calcGridOrderProfit, dependsOnPrices } from '@/bot/profit/calcGridOrderProfit';
import { areSettingsHidden } from '@/bot/published/publishedBot';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { CardFigures } from '@/bot/screens/card/CardFigures';
import { rangeOf } from '@/bot/screens/card/rangeOf';
import { RangeChart } from '@/bot/screens/components/RangeChart';
import { copyBot } from '@/bot/screens/copy/copyBot';
import { publicSettingsOf } from '@/bot/screens/detail/publicSettingsOf';
import { openPublished } from '@/bot/screens/published/rankings/openRankedBot';
import { botCoinOf, botNameOf } from '@/bot/views/botName';
import { Tags } from '@/bot/views/Tags';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { VButton } from '@/component/button/VButton';
import { IconCoinMarket } from '@/component/icon/IconCoinMarket';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import { useSymbol } from '@/market/catalogue/useSymbols';
import { priceFormat } from '@/market/pair/priceFormat';
import { useTickerBatch } from '@/market/ticker/useTickerBatch';
import { openPair } from '@/market/views/pair/openPair';
import { SymbolName } from '@/market/views/pair/SymbolName';

/**
 * One shared array, so that bots without live prices pass the same `symbols` on each render
 * instead of a new empty list.
 */
const noPairs: ReturnType<typeof pricedPairs> = [];
const chartDays = 7;

/** Calculates the current profit of a published bot from live prices. A price of 0 counts as unknown. */
const useBotWithPrices = (order: ExchangeOrder, isActive: boolean) => {
  // Hooks can't be called conditionally, so a bot whose profit doesn't depend on prices subscribes
  // to an empty list.
  const pairs = dependsOnPrices(order) ? pricedPairs(order) : noPairs;
  const prices = useTickerBatch({ symbols: pairs, isActive, interval: 1000 });
  // Before the first ticker of the bot's own pair arrives, `get` returns undefined and 0 is
  // passed, the value for an unknown price. `prices` is passed too, as a bot can involve more
  // pairs than its own.
  return { bot: calcGridOrderProfit(order, prices.get(order.symbol)?.latest ?? 0, prices), prices };
};

/** Live prices of a bot's coins, with links to their charts. */
const CoinPrices = ({ prices }: { prices: Prices }) => {
  const style = useStyle(styles);
  const num = useNum();
  return (
    <View style={style.prices}>
      {[...prices].map(([key, { latest }]) => {
        // The keys of `prices` identify pairs in the catalogue. A pair that isn't found there has
        // neither a name nor a price format, so it is left out.
        const symbol = SymbolDataProvider.getSymbol(key);
        return (
          symbol && (
            <TouchableOpacity key={key} role="link" onPress={() => openPair(symbol)} style={style.price}>
              <SymbolName symbol={symbol} />
              <Text style={style.figure}>{num(latest, priceFormat(symbol))}</Text>
            </TouchableOpacity>
          )
        );
      })}
    </View>
  );
};

interface Props {
  order: ExchangeOrder;
  /** False for the user's own bots. */
  canBeCopied: boolean;
}

/** Public settings of a bot. Memoized, as prices don't change them. */
const Settings = memo(({ order }: Pick<Props, 'order'>) => {
  // Renders again when the language changes.
  useLocale();
  const symbol = useSymbol(order.base, order.quote);
  // Settings need the pair, so there are none while `symbol` is missing. Those the leader hides
  // are never passed to `CardFigures`.
  const settings = symbol && !areSettingsHidden(order) ? publicSettingsOf(order, symbol) : [];
  // Without this, a bot with no public settings would get an empty block of figures.
  if (!settings.length) return null;
  // Reduces each setting to its title and value; other fields it may have don't reach the card.
  return <CardFigures figures={settings.map(({ title, value }) => ({ title, value }))} />;
});

/**
 * A bot in the list of an expert ("KOL", key opinion leader), whose bots others can copy. Shows its return with its price range, or
 * with its public settings if it has none. The invested amount is private.
 */
export const KolBotItem = memo(({ order, canBeCopied }: Props) => {
  const st = useStr();
  const style = useStyle(styles);
  // Controls both the ticker subscription and the visibility of the chart, so that they follow the
  // state of the page together.
  const isActive = usePageActive();
  // From here on, `bot` carries the current profit and changes with prices, while `order` stays
  // the same object. `Settings` relies on this: given `bot`, its `memo` would have no effect.
  const { bot, prices } = useBotWithPrices(order, isActive);
  const { isRunning } = bot;
  // There may be no total figure, or one without a percentage or tone; the card then shows the
  // placeholder in the neutral color. `tone` is also a key of `styles`, so a new tone needs a
  // style of the same name.
  const { percent = unknownText, tone = 'plain' } = totalFigure(bot) ?? {};
  // An ended bot gets no range even if its settings contain one, so its card shows the public
  // settings instead of a chart.
  const range = isRunning ? rangeOf(bot) : undefined;
  const isWaiting = isAwaitingTrigger(bot);
  // The order matters: the keys after the spread override those of the same name from
  // `runningPeriodOf`.
  const durationOptions = {
    ...runningPeriodOf(bot),
    isWaiting,
    // Only the duration: by default, the text begins with "Running for".
    label: '',
    isRough: true,
  };
  // Trimmed because the text can keep the space that would separate it from the label.
  const durationText = getOrderLastingTimeShortVersion(durationOptions).trim();
  const stateText = () => {
    // Without a known start there is no duration to show, unless the bot is still waiting for its
    // trigger. The caller filters out undefined, so the type then stands without a separator.
    if (!isWaiting && !isStartKnown(bot)) return undefined;
    // A running bot shows the bare duration, an ended one a sentence around it.
    return isRunning ? durationText : st('bot_card_ran', { time: durationText });
  };
  // Opening and copying use the same reference: both need only the id and type, not the calculated
  // profit.
  const reference = { id: bot.id, type: bot.orderType };
  return (
    <View style={style.card}>
      <TouchableOpacity role="link" onPress={() => openPublished(reference)} style={style.matter}>
        <View style={style.header}>
          <IconCoinMarket target={botCoinOf(bot)} size={32} isLeverage={bot.isLeverage} />
          <View style={style.texts}>
            <View style={style.names}>
              <Text numberOfLines={1} style={style.name}>
                {botNameOf(bot)}
              </Text>
              <Tags tags={tagsOf(bot)} />
            </View>
            <Text style={style.story}>
              {[st(catalogueNameOf(bot)), stateText()].filter(Boolean).join(' · ')}
            </Text>
          </View>
          <Text style={[style.gain, style[tone]]}>{percent}</Text>
        </View>
        {range ? (
          <RangeChart range={range} days={chartDays} height={96} isReadOnly isVisible={isActive} />
        ) : (
          <Settings order={order} />
        )}
      </TouchableOpacity>
      {isRunning && prices.size > 0 && <CoinPrices prices={prices} />}
      {isRunning && canBeCopied && (
        <VButton text={st('copy_button')} onPress={() => copyBot(reference)} style={style.copy} />
      )}
    </View>
  );
});

/**
 * `texts` takes the width left beside the icon and the return, so a long name is cut off rather
 * than pushing the percentage out of the card.
 */
const styles = createStyles((t) => ({
  card: {
    marginBottom: 12,
    padding: 12,
    gap: 12,
    borderRadius: corner.card,
    borderWidth: 1,
    borderColor: t.divider,
    backgroundColor: t.card,
  },
  matter: { gap: 12 },
  header: { flexDirection: 'row', alignItems: 'flex-start', gap: 8 },
  texts: { flex: 1, gap: 2 },
  names: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: 4 },
  name: { flexShrink: 1, ...font.large, fontWeight: '600', color: t.accent },
  story: { ...font.label, color: t.secondary },
  gain: { ...font.title, fontWeight: '600', fontVariant: ['tabular-nums'] },
  // Colors of `gain`, named after its `tone`.
  rise: { color: t.increase },
  fall: { color: t.decrease },
  plain: { color: t.accent },
  prices: { flexDirection: 'row', flexWrap: 'wrap', columnGap: 16 },
  price: { minHeight: 32, flexDirection: 'row', alignItems: 'center', gap: 8 },
  figure: { ...font.label, fontWeight: '600', fontVariant: ['tabular-nums'], color: t.accent },
  copy: { minHeight: 40 },
}));
