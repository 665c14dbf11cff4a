import { memo, type ReactElement, useEffect } from 'react';

/** The feed below the sections of the home page. */
export interface HomeFeed<Item = unknown> {
  /** Undefined until the first response. */
  items: readonly Item[] | undefined;
  renderItem(item: Item): ReactElement;
  keyExtractor(item: Item): string;
  /** Rows of the same type reuse each other's views. */
  getItemType?(item: Item): string;
  /** Called near the end of the list, possibly several times. */
  loadMore: () => void;
  /** Reloads the first page. Resolves when it has loaded or failed. */
  refresh: () => Promise<unknown>;
  /** The feed's tabs, which stick to the top. */
  header: ReactElement;
  /** State of the list below its last row, such as loading or an error. */
  footer: ReactElement;
  /** Key of the selected tab. */
  tab: string;
}

export interface FeedComponentProps {
  onFeed: (feed: HomeFeed) => void;
}

/** Turns a hook into a component that passes its feed to the list, so that the hook's code can be loaded later. */
export const createFeedComponent = <Item>(useFeed: () => HomeFeed<Item>) => {
  const Feed = ({ onFeed }: FeedComponentProps) => {
    const feed = useFeed();
    useEffect(() => onFeed(feed), [feed, onFeed]);
    return null;
  };
  // Each `onFeed` renders the list again. Without `memo`, this would render `Feed` again, in an endless loop.
  return memo(Feed);
};
