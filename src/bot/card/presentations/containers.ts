import { $num } from '@/base/texts/numbers';
import { $st } from '@/base/texts/translate';
import type { ExchangeOrderType } from '@/base/trade/orderTypes';
import type { PresentationOf } from '@/bot/card/BotPresentation';
import { textFigure } from '@/bot/card/figureTexts';
import { investedFigure } from '@/bot/card/totalFigures';
import { yearly } from '@/bot/card/yearlyFigures';
import type { BotOf, ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { isFollow } from '@/bot/read/follows';
import type { GroupOrder } from '@/bot/read/groupRecord';
import { isOrderType } from '@/bot/read/innerRecords';
import { isolatedName } from '@/community/people/isolatedName';

export type ContainerBot = BotOf<'copy_bot' | 'order_group'>;

export const groupOf = (bot: ContainerBot): GroupOrder =>
  bot.orderType === 'copy_bot' ? bot.exchangeCopyBotOrder.group_info : bot.exchangeGroupOrder;

/** The running bots in a group or copy bot. */
export const getContainerActiveChildren = (
  bot: ExchangeOrder,
): { hmOrderId: string; hmOrderType: ExchangeOrderType }[] => {
  if (bot.orderType !== 'copy_bot' && bot.orderType !== 'order_group') return [];
  const group = groupOf(bot);
  const typesById = new Map(
    group.group_sub_order_types.flatMap(({ hm_order_id: id, hm_order_type: type }) =>
      id && type ? [[id, type] as const] : [],
    ),
  );
  // Without types by id, all bots in the group have the same one.
  const [commonType] = typesById.size ? [] : group.group_sub_types;
  return group.sub_order_list.flatMap(({ hm_order_id: id, order_status }) => {
    const type = id && order_status === 'open' ? (typesById.get(id) ?? commonType) : undefined;
    return id && isOrderType(type) ? [{ hmOrderId: id, hmOrderType: type }] : [];
  });
};

/** Groups and copy bots, which contain several bots. */
export const container: PresentationOf<ContainerBot['orderType']> = {
  figures: (bot) => {
    const group = groupOf(bot);
    const { kol_nickname: leader, share_ratio: share } = bot.exchangeCopyBotOrder ?? {};
    // For running copies, the card shows the leader and the share below the figures: see `leaderShareText`.
    const isShownBelow = Number(share) > 0 && bot.isRunning && isFollow(bot);
    return [
      investedFigure(bot),
      ...(bot.exchangeCopyBotOrder ? [] : [yearly(bot, group.totalProfitPercent)]),
      textFigure($st('word_bots'), $num(group.order_nums)),
      ...(leader && !isShownBelow ? [textFigure($st('bot_card_leader'), isolatedName(leader))] : []),
      ...(Number(share) > 0 && !isShownBelow
        ? [textFigure($st('grid_position_share_ratio_percent'), $num(Number(share), { style: 'percent' }))]
        : []),
    ];
  },
  // Cards of containers show none of these.
  tags: undefined,
  listFigures: undefined,
  tips: undefined,
  hasChart: false,
  next: undefined,
};
