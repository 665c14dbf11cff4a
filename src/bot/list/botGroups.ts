import { map } from 'rxjs';
import { $st } from '@/base/texts/translate';
import { ExchangeOrderType } from '@/base/trade/orderTypes';
import { change } from '@/component/change/change';
import { tellEnd } from '@/component/change/tellEnd';
import { queries } from '@/network/query/queries';
import { queryAllBotOrdersV5 } from '@/trade_api/bots/botLists';
import { botQuestions } from '@/trade_api/live/botOrders';
import type { ExchangeOrder } from '@/trade_api/orders/ExchangeOrder';
import type { Data } from '@/trade_api/orders/fields';
import { hosts, sendChange } from '@/trade_api/requests';

const { order_group, copy_bot, enhanced_aip } = ExchangeOrderType;

/** Groups hold no other groups. */
export const canBeGrouped = ({ orderType }: ExchangeOrder): boolean =>
  orderType !== order_group && orderType !== copy_bot;

/** Why a bot can't be put into a group; nothing when it can. */
export const groupRefusal = ({ orderType, quote }: ExchangeOrder): string | undefined =>
  orderType === enhanced_aip && quote !== 'USDT' ? $st('no_support_bb_enhanced_aip_order') : undefined;

interface Group {
  name: string;
  order_list: readonly { hm_order_id: string; hm_order_type: string }[];
}

/** The group that a lost answer was about: a bot is in one group only. */
const findGroup = ({ name, order_list: [first] }: Group) =>
  queryAllBotOrdersV5({ status: 'running', orderTypes: [order_group] }).pipe(
    map(({ orders }): Data | undefined => {
      const found = orders.find(
        ({ exchangeGroupOrder: group }) =>
          group?.name === name &&
          group.group_sub_order_types.some(({ hm_order_id }) => hm_order_id === first?.hm_order_id),
      );
      return found && { group_id: found.id };
    }),
  );

/** Puts running bots under one name. They run on as before. */
export const createGroup = (group: Group) =>
  change({
    thing: 'bot/group',
    what: 'create',
    choice: group,
    steps: (chosen, { send }) =>
      send(
        (once) => sendChange<Data>(`${hosts().tradingBotApiHost}/order_group/`, { ...chosen }, { once }),
        () => findGroup(chosen),
      ),
    tell: (end) => {
      void queries.refresh(botQuestions);
      tellEnd($st('bot_group_done'))(end);
    },
  });
