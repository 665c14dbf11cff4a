import { useTranslators } from '@/base/texts/numbers';
import { numberOf, recordsOf } from '@/network/answer/fields';
import { useQuery } from '@/network/query/useQuery';
import { hosts, question } from '@/network/request/ask';
import { AuthType } from '@/network/request/AuthType';
import { botKindName } from '@/trade_api/kinds/kinds';

/** How many people use a kind of bot, and others that go by the same name: "" while that is asked, nothing if it isn't told. */
export const useBotOrderUserCountInfo = () => {
  const { $num } = useTranslators();
  const { data, isLoading } = useQuery({
    key: ['botUserCounts'],
    ask: () =>
      question(`${hosts().tradingBotApiHost}/orders/statistical/users/`, {}, { authType: AuthType.None }),
  });
  const rows = recordsOf(data);
  return {
    get: (type: string): string | undefined => {
      if (isLoading) return '';
      const name = botKindName(type);
      const users = rows
        .filter(({ hm_order_type }) => botKindName(hm_order_type) === name)
        .reduce((sum, { num }) => sum + numberOf(num), 0);
      return users > 0 ? $num(users, { short: true }) : undefined;
    },
  };
};
