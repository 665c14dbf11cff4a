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
  // The bot can be a part of another one, which either copies a lead trader, or is the user's own bot that others copy. Only in the
  // second case can the user change the part, so the other bot is loaded, too: see `isCopiedStrategy`.
  const parentId = bot?.copy_bot_order_id;
  const isParentMissing = useBotOrder(parentId ?? '') === undefined;
  const parentQuery = useQuery({
    ...ownBotQuery({ id: parentId ?? '', orderType: ExchangeOrderType.copy_bot }),
    enabled: hasMarkets && parentId !== undefined && isParentMissing,
  });
  if (bot && !parentQuery.isLoading) return children(bot);
  if (!hasMarkets) return <MarketsPlaceholder skeleton={skeleton} />;
  // A rejection usually means that the user has no such bot, but can also come from a rate limit.
  const { error } = botQuery;
  const text = error && !isUnknown(error) ? st('bot_detail_none', { id }) : undefined;
  return <PageLoadingOrError {...{ query: botQuery, text, skeleton }} />;
};
