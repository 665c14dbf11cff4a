import type { ReactNode } from 'react';
import { useStr } from '@/base/texts/translate';
import { ExchangeOrderType } from '@/base/trade/orderTypes';
import { useBotOrder } from '@/bot/live/botOrders';
import { useLiveBots } from '@/bot/live/useLiveBots';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { ownBotQuery } from '@/bot/screens/components/ownBotQuery';
import { isUnknown } from '@/change/change';
import { PageLoadingOrError } from '@/component/loading/PageLoadingOrError';
import { useCanReadRecords } from '@/market/catalogue/useSymbols';
import { MarketsPlaceholder } from '@/market/views/placeholders/MarketsPlaceholder';
import { useQuery } from '@/network/query/useQuery';

interface Props {
  id: string;
  type: ExchangeOrderType;
  /** Shown while the bot loads. */
  skeleton?: ReactNode;
  children: (bot: ExchangeOrder) => ReactNode;
}

/** Loads one of the user's bots and renders its children with it. */
export const OwnBotLoader = ({ id, type, skeleton, children }: Props) => {
  const st = useStr();
  // Keeps the bot up to date while the page is visible.
  useLiveBots();
  const hasMarkets = useCanReadRecords();
  const bot = useBotOrder(id);
  const botQuery = useQuery({ ...ownBotQuery({ id, orderType: type }), enabled: hasMarkets });
  // Whether the user can change a strategy depends on whether its copy bot is the user's own lead bot: see `isCopiedStrategy`.
  const copyBotId = bot?.copy_bot_order_id;
  const isCopyBotMissing = useBotOrder(copyBotId ?? '') === undefined;
  const copyBotQuery = useQuery({
    ...ownBotQuery({ id: copyBotId ?? '', orderType: ExchangeOrderType.copy_bot }),
    enabled: hasMarkets && copyBotId !== undefined && isCopyBotMissing,
  });
  if (bot && !copyBotQuery.isLoading) return children(bot);
  if (!hasMarkets) return <MarketsPlaceholder skeleton={skeleton} />;
  // A rejection usually means that the user has no such bot, but can also come from a rate limit.
  const { error } = botQuery;
  const text = error && !isUnknown(error) ? st('bot_detail_none', { id }) : undefined;
  return <PageLoadingOrError {...{ query: botQuery, text, skeleton }} />;
};
