import { replaceEqualDeep } from '@tanstack/react-query';
import { type ComponentType, memo, type ReactElement, use } from 'react';
import { botData } from '@/bot/card/life';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { PagedList } from '@/component/list/PagedList';
import type { Paged } from '@/component/list/usePagedList';
import { LatestRows, PartOfPageContext } from './LatestRows';

export interface RecordProps<Item> {
  bot: ExchangeOrder;
  record: Item;
}

/**
 * Draws a record, and again only when it has changed, its bot has ended, or a leader has got a part of the bot's gain: bots
 * themselves change with each price.
 */
export const recordRow = <Item,>(Row: ComponentType<RecordProps<Item>>): ComponentType<RecordProps<Item>> =>
  memo(
    Row,
    (last, next) =>
      last.bot.id === next.bot.id &&
      last.bot.isRunning === next.bot.isRunning &&
      botData(last.bot).given_share_profit === botData(next.bot).given_share_profit &&
      replaceEqualDeep(last.record, next.record) === last.record,
  );

interface Props<Item> {
  bot: ExchangeOrder;
  pages: Paged<Item> & {
    /** By which a record keeps its row when newer ones come above it. */
    idOf?: (record: Item) => string;
  };
  /** Made by `recordRow`. */
  Row: ComponentType<RecordProps<Item>>;
  header?: ReactElement;
}

/** What has happened to a bot, the latest first. */
export const RecordList = <Item,>({ bot, pages, Row, header }: Props<Item>) => {
  const part = use(PartOfPageContext);
  if (part)
    return (
      <>
        {header}
        <LatestRows pages={pages} {...part}>
          {(record) => <Row key={pages.idOf?.(record)} bot={bot} record={record} />}
        </LatestRows>
      </>
    );
  return (
    <PagedList
      list={pages}
      keyExtractor={pages.idOf}
      renderItem={({ item }) => <Row bot={bot} record={item} />}
      header={header}
    />
  );
};
