import { numberOf, recordsOf } from '@/network/answer/fields';
import { useQuery } from '@/network/query/useQuery';
import { hosts, question } from '@/network/request/ask';
import { AuthType } from '@/network/request/AuthType';
import { botKindName } from '@/trade_api/kinds/kinds';

/** How many people use a kind of bot, and others that go by the same name; 0 while that isn't known. */
export const useBotOrderUserCountInfo = () => {
  const { data } = useQuery({
    key: ['botUserCounts'],
    ask: () =>
      question(`${hosts().tradingBotApiHost}/orders/statistical/users/`, {}, { authType: AuthType.None }),
  });
  const rows = recordsOf(data);
  return {
    get: (type: string): number => {
      const name = botKindName(type);
      return rows
        .filter(({ hm_order_type }) => botKindName(hm_order_type) === name)
        .reduce((sum, { num }) => sum + numberOf(num), 0);
    },
  };
};
