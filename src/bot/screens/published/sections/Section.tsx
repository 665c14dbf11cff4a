import { type ReactNode, useMemo } from 'react';
import { View } from 'react-native';
import { navigate } from '@/base/route/navigation';
import type { Named } from '@/bot/published/publishedBot';
import { type PartOfPage, PartOfPageContext } from '@/bot/screens/detail/records/LatestRows';
import { CopyBotSectionHeader } from './CopyBotSectionHeader';
import type { PublishedList } from './routes';

interface Props {
  bot: Named;
  title: string;
  /** Where all is shown of which the section holds the latest. */
  list: PublishedList;
  /** Said where the list is empty. */
  none?: string;
  children: ReactNode;
}

export const usePartOfPage = ({ id, type }: Named, list: PublishedList, none?: string): PartOfPage =>
  useMemo(
    () => ({
      count: 3,
      none,
      onAll: () => navigate('PublishedRecordsPage', { hmOrderId: id, hmOrderType: type, list }),
    }),
    [id, type, list, none],
  );

/** A part of a published bot's page, as wide as the page: lists in it are short, and lead to all that they hold. */
export const Section = ({ bot, title, list, none, children }: Props) => (
  <View>
    <CopyBotSectionHeader title={title} style={{ paddingHorizontal: 16 }} />
    <PartOfPageContext value={usePartOfPage(bot, list, none)}>{children}</PartOfPageContext>
  </View>
);
