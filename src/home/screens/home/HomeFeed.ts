import { memo, type ReactElement, useEffect } from 'react';

/** What the page's list shows below its sections. */
export interface HomeFeed<Item = unknown> {
  /** None until the first answer is there. */
  items: readonly Item[] | undefined;
  renderItem(item: Item): ReactElement;
  keyExtractor(item: Item): string;
  /** Rows of one type are drawn in place of one another. */
  getItemType?(item: Item): string;
  /** Called near the end, also more than once. */
  loadMore: () => void;
  /** Asks for the first page anew, and ends when it is there, or failed. */
  refresh: () => Promise<unknown>;
  /** The tabs. They stay at the top while their rows pass below. */
  header: ReactElement;
  /** Says below the last row what is going on there. */
  footer: ReactElement;
  /** The tab in front. */
  tab: string;
}

export interface FeedReader {
  onFeed: (feed: HomeFeed) => void;
}

/** Lets a hook whose code comes late tell a list that stands already. */
export const readsFeed = <Item>(useFeed: () => HomeFeed<Item>) => {
  const Feed = ({ onFeed }: FeedReader) => {
    const feed = useFeed();
    useEffect(() => onFeed(feed), [feed, onFeed]);
    return null;
  };
  // Each change that this view tells draws the list anew. Without `memo`, that would draw this view, which would tell it again.
  return memo(Feed);
};
