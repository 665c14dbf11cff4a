/*
 * Shows a paged list of bot ids and reports the tapped bot with its name. The list holds only ids:
 * the filter and the rows each look up the bot in the store, so a row can follow its bot without a
 * new list.
 */
import { View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { createStyles, useStyle } from '@/base/theme/styles';
import { presentationOf } from '@/bot/card/presentations';
import { canBeCopied } from '@/bot/change/publish/copyRules';
import { useBotList } from '@/bot/list/botList';
import { botOrders, useBotOrder } from '@/bot/live/botOrders';
import { useBotWithProfit } from '@/bot/live/botsWithProfit';
import { useLiveBots } from '@/bot/live/useLiveBots';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { botNameOf } from '@/bot/views/botName';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { PagedList } from '@/component/list/PagedList';
import { filterPages } from '@/component/list/usePagedList';
import { BotRow } from './BotRow';

interface Props {
  onChoose: (bot: ExchangeOrder, name: string) => void;
}

const Row = ({ id, onChoose }: Props & { id: string }) => {
  const style = useStyle(styles);
  const order = useBotOrder(id);
  // The plain order fills in while no version with profit is available, so the row doesn't wait
  // for it.
  const bot = useBotWithProfit(id) ?? order;
  const presentation = bot && presentationOf(bot);
  // Without a presentation the id stays in the list, but its row is empty and can't be chosen.
  if (!presentation) return null;
  return (
    <TouchableOpacity role="button" onPress={() => onChoose(bot, botNameOf(bot))} style={style.row}>
      <BotRow bot={bot} />
    </TouchableOpacity>
  );
};

/**
 * Reads the store directly, without a subscription. An id that the store doesn't have is left out.
 * The running state is checked again here, as the stored bot can differ from the list that was
 * requested.
 */
const isSelectable = (id: string) => {
  const bot = botOrders.get(id);
  return bot !== undefined && bot.isRunning && canBeCopied(bot);
};

/** Lists the user's running bots that others can copy. The user selects one to attach it to a post in the community. */
export const BotPicker = ({ onChoose }: Props) => {
  const st = useStr();
  // Keeps the bots up to date while the page is visible.
  useLiveBots();
  const bots = useBotList({ status: 'running', orderType: 'all', orderPairType: 'all' });
  return (
    <View style={{ flex: 1 }}>
      <PagedList
        list={filterPages(bots, isSelectable)}
        keyExtractor={(id) => id}
        renderItem={({ item }) => <Row id={item} onChoose={onChoose} />}
        emptyState={st('choose_bot_none')}
      />
    </View>
  );
};

const styles = createStyles(() => ({ row: { minHeight: 60, justifyContent: 'center' } }));
