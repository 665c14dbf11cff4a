/*
 * Looks up a bot by its id and shows its row, a ring of its coins if it has more than one, and a
 * list of its figures. The presentation supplies the figures, which are then filtered, so that the
 * list omits coins from the ring and values that are unknown.
 */
import { View } from 'react-native';
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import type { Figure } from '@/bot/card/BotPresentation';
import { presentationOf } from '@/bot/card/presentations';
import { useBotOrder } from '@/bot/live/botOrders';
import { useBotWithProfit } from '@/bot/live/botsWithProfit';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { heldCoins } from '@/bot/read/heldCoins';
import { hasFixedShares } from '@/bot/rebalance/rule';
import { ParamsList } from '@/component/row/ParamsList';
import { SheetScrollView } from '@/component/sheet/SheetScrollView';
import { ShareRing } from '@/earn/views/ShareRing';
import { coinName } from '@/market/pair/coinName';
import { BotRow } from './BotRow';

/** Summary of the bot that the user has selected for a post. Bots with several coins ("baskets") include a chart of them. */
export const SelectedBot = ({ bot: { id } }: { bot: Pick<ExchangeOrder, 'id'> }) => {
  const st = useStr();
  const num = useNum();
  const order = useBotOrder(id);
  // Falls back to the order without profit, so that the summary can already render while no profit
  // is available.
  const bot = useBotWithProfit(id) ?? order;
  const presentation = bot && presentationOf(bot);
  // Covers a bot that isn't found as well as one without a presentation.
  if (!presentation) return null;
  const { exchangeSROrder: record } = bot;
  // Stays empty unless the record has fixed shares, and then no figure is filtered out by its
  // title.
  const coins = (record && hasFixedShares(record) ? heldCoins(record) : []).map(({ base, percent }) => ({
    name: coinName(base),
    value: Number(percent),
  }));
  // The figures of a basket bot include shares of its coins, which the chart already shows.
  const isInCoinChart = ({ title }: Figure) => coins.some(({ name }) => name === title);
  // Value and unit are joined into one text: "5" and "USDT" give "5 USDT", while a missing unit
  // leaves "5 ", which `trim` shortens to "5".
  return (
    <SheetScrollView contentContainerStyle={{ gap: 16, paddingVertical: 16 }}>
      <BotRow bot={bot} presentation={presentation} />
      {coins.length > 1 && (
        <View>
          <ShareRing shares={coins} middle={num(coins.length)} caption={st('account_detail_holding_coins')} />
        </View>
      )}
      <ParamsList
        data={presentation
          .figures(bot)
          .filter((figure) => !isInCoinChart(figure) && figure.value !== '--')
          .map(({ title, value, unit = '' }) => ({ title, value: `${value} ${unit}`.trim() }))}
      />
    </SheetScrollView>
  );
};
