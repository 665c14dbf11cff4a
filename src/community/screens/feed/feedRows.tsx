import { type ReactElement } from 'react';
import { useStr } from '@/base/texts/translate';
import type { FeedItem } from '@/community/feed/feedItem';
import { refreshCopyFeeds } from '@/community/feed/feeds';
import type { Post } from '@/community/posts/post';
import { PostCard } from '@/community/views/post/PostCard';
import { HorizontalDivider } from '@/component/layout/lines';
import { StaleNotice } from '@/component/list/StaleNotice';
import { FeedRowKey } from './cardVisibility';
import { CopyBotCard } from './CopyBotCard';
import { CopyPostCard } from './CopyPostCard';
import { HotTiles, type Tile } from './HotTiles';
import { PersonCard } from './PersonCard';
import { ActivityCard, ActivityListCard, SpecialCard } from './promotionCards';
import { WriteRow } from './WriteRow';

/** A row of the home page's list. */
export type FeedRow =
  | FeedItem
  | { key: string; type: 'tiles'; data: readonly Tile[] }
  | { key: string; type: 'post'; data: Post }
  | { key: 'write'; type: 'write' }
  | { key: 'stale'; type: 'stale' };

const isTile = (item: FeedItem): item is Tile =>
  item.type === 'trading_bot' || (item.type === 'activity' && item.data.isLive);

/**
 * Puts bots and live sessions into rows of two. The second tile of a row moves up to the first one, past the entries between them.
 */
export const groupIntoTiles = (items: readonly FeedItem[]): FeedRow[] => {
  const rows: FeedRow[] = [];
  /** Tile whose row has space for another one, and the index of that row. */
  let singleTile: Tile | undefined;
  let singleIndex = 0;
  for (const item of items) {
    if (!isTile(item)) rows.push(item);
    else if (singleTile) {
      rows[singleIndex] = { key: `tiles/${singleTile.key}`, type: 'tiles', data: [singleTile, item] };
      singleTile = undefined;
    } else {
      singleTile = item;
      singleIndex = rows.length;
      rows.push({ key: `tiles/${item.key}`, type: 'tiles', data: [item] });
    }
  }
  return rows;
};

const PostRow = ({ post }: { post: Post }) => (
  <>
    {/* The key resets the state of the card when the list reuses the row for another post. */}
    <PostCard key={post.topic.id} post={post} />
    <HorizontalDivider />
  </>
);

const StaleRow = () => <StaleNotice text={useStr()('list_stale')} onRetry={refreshCopyFeeds} />;

const renderCard = (row: FeedRow): ReactElement => {
  switch (row.type) {
    case 'trading_bot':
      return <CopyBotCard item={row.data} />;
    case 'trading_bot_feed':
      return <CopyPostCard key={row.key} item={row.data} />;
    case 'activity':
      return <ActivityCard item={row.data} />;
    case 'activity_list':
      return <ActivityListCard item={row.data} />;
    case 'special':
      return <SpecialCard item={row.data} />;
    case 'kol_info':
      return <PersonCard item={row.data} />;
    case 'tiles':
      return <HotTiles item={row.data} />;
    case 'post':
      return <PostRow post={row.data} />;
    case 'write':
      return <WriteRow />;
    case 'stale':
      return <StaleRow />;
  }
};

export const renderFeedRow = (row: FeedRow) => <FeedRowKey value={row.key}>{renderCard(row)}</FeedRowKey>;
export const keyOfFeedRow = ({ key }: FeedRow) => key;
export const typeOfFeedRow = ({ type }: FeedRow) => type;
