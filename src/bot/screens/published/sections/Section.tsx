import { type ReactNode, useMemo } from 'react';
import { View } from 'react-native';
import { navigate } from '@/base/route/navigation';
import type { BotReference } from '@/bot/published/publishedBot';
import { LatestRowsContext, type LatestRowsOptions } from '@/bot/screens/detail/records/LatestRows';
import { CopyBotSectionHeader } from './CopyBotSectionHeader';
import type { PublishedList } from './routes';

interface Props {
  bot: BotReference;
  title: string;
  /** List that opens for all rows: the section shows only the latest. */
  list: PublishedList;
  /** Text for an empty list. */
  emptyState?: string;
  children: ReactNode;
}

/** Limits a list to three rows, with a link to a page with all of them. `Section` does this for the lists in it. */
export const useLatestRowsOptions = (
  { id, type }: BotReference,
  list: PublishedList,
  emptyState?: string,
): LatestRowsOptions =>
  useMemo(
    () => ({
      count: 3,
      emptyState,
      onAll: () => navigate('PublishedRecordsPage', { hmOrderId: id, hmOrderType: type, list }),
    }),
    [id, type, list, emptyState],
  );

/** Section of a published bot's page. Lists in it are limited to the latest rows, with a link to all of them. */
export const Section = ({ bot, title, list, emptyState, children }: Props) => (
  <View>
    <CopyBotSectionHeader title={title} style={{ paddingHorizontal: 16 }} />
    <LatestRowsContext value={useLatestRowsOptions(bot, list, emptyState)}>{children}</LatestRowsContext>
  </View>
);
