import type { ReactNode } from 'react';
import { usePageActive } from '@/base/activity/usePageActive';
import { useStr } from '@/base/texts/translate';
import {
  type BotReference,
  isNotPublishedError,
  type PublishedBot,
  publishedBot,
} from '@/bot/published/publishedBot';
import { BotUnavailable } from '@/bot/screens/components/BotUnavailable';
import { EmptyComponent } from '@/component/loading/EmptyComponent';
import { PageLoadingOrError } from '@/component/loading/PageLoadingOrError';
import { useCanReadRecords } from '@/market/catalogue/useSymbols';
import { MarketsPlaceholder } from '@/market/views/placeholders/MarketsPlaceholder';
import { useQuery } from '@/network/query/useQuery';

interface Props {
  /** Undefined if the address contains no valid bot. */
  bot: BotReference | undefined;
  /** Shown while the bot loads. */
  skeleton?: ReactNode;
  children: (bot: PublishedBot) => ReactNode;
}

/** Loads a published bot and renders its children with it. */
export const PublishedBotLoader = ({ bot: reference, skeleton, children }: Props) => {
  const st = useStr();
  const hasMarkets = useCanReadRecords();
  const isActive = usePageActive();
  const { data, error, isSuccess, refetch } = useQuery({
    ...publishedBot(reference ?? { id: '', type: '' }),
    // Refreshes the bot when the user returns to the page.
    enabled: isActive && hasMarkets && reference !== undefined,
  });
  if (data) return children(data);
  // A successful response without data means that this version of the app doesn't support the bot's type.
  if (!reference || isSuccess) return <EmptyComponent text={st('copy_unknown')} style={{ paddingTop: 96 }} />;
  if (!hasMarkets) return <MarketsPlaceholder skeleton={skeleton} />;
  if (isNotPublishedError(error)) return <BotUnavailable text={st('public_bot_gone')} />;
  return <PageLoadingOrError {...{ isLoading: !error, error, skeleton }} onRetry={refetch} />;
};
