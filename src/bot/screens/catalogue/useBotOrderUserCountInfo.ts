import { ExchangeOrderType } from '@/base/trade/orderTypes';
import { useQuery } from '@/network/query/useQuery';
import { AuthType } from '@/network/request/AuthType';
import { type Data, numberOf, recordsOf } from '@/trade_api/orders/fields';
import { hosts, question } from '@/trade_api/requests';

const { grid, gridPro, gridClassic, gridV3, gridV4, gridV5, aip, enhanced_aip } = ExchangeOrderType;

/** Kinds that people know as one: older and newer grids, and the two recurring purchases. */
const alike: readonly (readonly string[])[] = [
  [grid, gridPro, gridClassic, gridV3, gridV4, gridV5],
  [aip, enhanced_aip],
];

/** How many people use a kind of bot; 0 while that isn't known. */
export const useBotOrderUserCountInfo = () => {
  const { data } = useQuery({
    key: ['botUserCounts'],
    ask: () =>
      question<Data[]>(
        `${hosts().tradingBotApiHost}/orders/statistical/users/`,
        {},
        { authType: AuthType.None },
      ),
  });
  const rows = recordsOf(data);
  return {
    get: (type: string): number => {
      const types = alike.find((group) => group.includes(type)) ?? [type];
      return rows
        .filter(({ hm_order_type }) => types.includes(String(hm_order_type)))
        .reduce((sum, { num }) => sum + numberOf(num), 0);
    },
  };
};
