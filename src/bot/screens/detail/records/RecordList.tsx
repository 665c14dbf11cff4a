import { replaceEqualDeep } from '@tanstack/react-query';
import { type ComponentType, memo, type ReactElement, useState } from 'react';
import { RefreshFlatList } from '@/component/list/RefreshFlatList';
import type { RefreshState } from '@/component/list/RefreshState';
import type { ExchangeOrder } from '@/trade_api/orders/ExchangeOrder';

export interface RecordProps<Item> {
  bot: ExchangeOrder;
  record: Item;
}

/** Draws a record, and again only when it has changed or its bot has ended: bots themselves change with each price. */
export const recordRow = <Item,>(Row: ComponentType<RecordProps<Item>>): ComponentType<RecordProps<Item>> =>
  memo(
    Row,
    (last, next) =>
      last.bot.id === next.bot.id &&
      last.bot.isRunning === next.bot.isRunning &&
      replaceEqualDeep(last.record, next.record) === last.record,
  );

interface Props<Item> {
  bot: ExchangeOrder;
  /** The request that brings them page by page, and how it stands. */
  pages: {
    list?: Item[];
    /** By which a record keeps its row when newer ones come above it. */
    idOf?: (record: Item) => string;
    refreshState: RefreshState;
    onRefresh: () => void;
    loadMore: () => void;
  };
  /** Made by `recordRow`. */
  Row: ComponentType<RecordProps<Item>>;
  header?: ReactElement;
}

/** What has happened to a bot, the latest first. */
export const RecordList = <Item,>({ bot, pages, Row, header }: Props<Item>) => {
  // Whoever reads further down keeps the place when newer records come; at the top they are seen to come.
  const [isAtTop, setAtTop] = useState(true);
  return (
    <RefreshFlatList
      data={pages.list}
      keyExtractor={pages.idOf}
      maintainVisibleContentPosition={{ disabled: isAtTop }}
      onScroll={({ nativeEvent }) => setAtTop(nativeEvent.contentOffset.y <= 0)}
      renderItem={({ item }) => <Row bot={bot} record={item} />}
      ListHeaderComponent={header}
      refreshState={pages.refreshState}
      onHeaderRefresh={pages.onRefresh}
      onFooterRefresh={pages.loadMore}
    />
  );
};
