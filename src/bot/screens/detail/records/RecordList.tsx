import { replaceEqualDeep } from '@tanstack/react-query';
import { type ComponentType, memo, type ReactElement, use } from 'react';
import { botData } from '@/bot/card/botState';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { PagedList } from '@/component/list/PagedList';
import type { PagedListState } from '@/component/list/usePagedList';
import { LatestRows, LatestRowsContext } from './LatestRows';

export interface RecordProps<Item> {
  bot: ExchangeOrder;
  record: Item;
}

/**
 * Memoizes a row: bots change with each price, so rows must not display their live values. A row only renders again if its record
 * changes, if the bot ends, or if the leader receives a share of the profit.
 */
export const recordRow = <Item,>(Row: ComponentType<RecordProps<Item>>): ComponentType<RecordProps<Item>> =>
  memo(
    Row,
    (last, next) =>
      last.bot.id === next.bot.id &&
      last.bot.isRunning === next.bot.isRunning &&
      botData(last.bot).given_share_profit === botData(next.bot).given_share_profit &&
      // Returns the first argument if both are equal.
      replaceEqualDeep(last.record, next.record) === last.record,
  );

interface Props<Item> {
  bot: ExchangeOrder;
  pages: PagedListState<Item> & {
    /** Identifies a row while newer records are added above it. */
    keyOf?: (record: Item) => string;
  };
  /** Created by `recordRow`. */
  Row: ComponentType<RecordProps<Item>>;
  header?: ReactElement;
}

/** List of records, latest first. */
export const RecordList = <Item,>({ bot, pages, Row, header }: Props<Item>) => {
  // Pages with several lists limit each to its latest rows.
  const latestRowsOptions = use(LatestRowsContext);
  if (latestRowsOptions)
    return (
      <>
        {header}
        <LatestRows pages={pages} {...latestRowsOptions}>
          {(record) => <Row key={pages.keyOf?.(record)} bot={bot} record={record} />}
        </LatestRows>
      </>
    );
  return (
    <PagedList
      list={pages}
      keyExtractor={pages.keyOf}
      renderItem={({ item }) => <Row bot={bot} record={item} />}
      header={header}
    />
  );
};
