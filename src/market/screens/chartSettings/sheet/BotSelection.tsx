import { Text, View } from 'react-native';
import { useAccountInfoUserId } from '@/account/state/accountHooks';
import { loadTexts } from '@/base/texts/loadTexts';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { futuresBotOrders } from '@/bot/list/futuresBotOrders';
import { lazyView } from '@/component/loading/lazyView';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { useSelectedBotIds } from '@/market/chart/selectedBotIds';
import { useBotsWithOrders } from '@/market/screens/coin/chart/userMarks/useSpotMarks';
import { useQuery } from '@/network/query/useQuery';

const { View: PairBots } = lazyView(
  async () => {
    const [bots] = await Promise.all([import('@/bot/views/PairBots'), loadTexts('bot')]);
    return bots.PairBots;
  },
  { name: 'pairBots' },
);

/** Selects the bots whose orders a spot chart shows. By default, it shows those of all bots. */
export const BotSelection = ({ symbol }: { symbol: ExchangeSymbol }) => {
  const { base, quote } = symbol;
  const userId = useAccountInfoUserId();
  // `chosen` is undefined for all bots, also those that start later.
  const [chosen, setChosen] = useSelectedBotIds(base, quote, { userId, isFuture: false });
  // Ids of the bots with open orders in this pair.
  const idsWithOrders = useBotsWithOrders(symbol);
  // Nothing to select with a single bot.
  if (idsWithOrders.length < 2) return null;
  return (
    <PairBots pair={{ base, quote }} idsWithOrders={idsWithOrders} chosen={chosen} onChoose={setChosen} />
  );
};

/** Selects the bots whose orders a futures chart shows. By default, it shows none. */
export const FuturesBotSelection = ({ symbol }: { symbol: ExchangeSymbol }) => {
  const { base, quote } = symbol;
  const st = useStr();
  const style = useStyle(styles);
  const userId = useAccountInfoUserId();
  const [chosen = [], setChosen] = useSelectedBotIds(base, quote, { userId, isFuture: true });
  // Ids of the bots with orders in this pair. A single one is listed, too, as its orders are hidden by default.
  const idsWithOrders = useQuery(futuresBotOrders({ base, quote })).data?.map(({ id }) => id) ?? [];
  if (!idsWithOrders.length) return null;
  return (
    <View>
      <Text style={style.title}>{st('chart_bot_orders')}</Text>
      <PairBots
        pair={{ base, quote }}
        idsWithOrders={idsWithOrders}
        chosen={chosen}
        // Undefined if all are selected. Stored as a list, as no selection means none here.
        onChoose={(ids) => setChosen(ids ?? idsWithOrders)}
      />
    </View>
  );
};

const styles = createStyles((t) => ({
  title: { paddingTop: 14, ...font.body, color: t.accent },
}));
