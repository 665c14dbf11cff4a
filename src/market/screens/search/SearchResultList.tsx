import { FlashList, type FlashListRef } from '@shopify/flash-list';
import { type ReactElement, useEffect, useEffectEvent, useRef } from 'react';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useStr } from '@/base/texts/translate';
import { useRestoredScrollOffset } from '@/component/list/useRestoredScrollOffset';
import { EmptyComponent } from '@/component/loading/EmptyComponent';
import { InlineRetry } from '@/component/loading/InlineRetry';
import { LottieLoadingView } from '@/component/loading/LottieLoadingView';
import { closeKeyboardOnDrag } from '@/platform/page/typing';

interface Props<Result> {
  /** The search text. */
  text: string;
  results: readonly Result[];
  keyOf: (result: Result) => string;
  /** Type of a row, so that the list can reuse views. */
  typeOf?: (result: Result) => string;
  renderResult: (result: Result) => ReactElement;
  /** Results are loading: the first ones, or more. */
  isLoading?: boolean;
  onEndReached?: () => void;
  /** Shows an error with a button for retrying. Only set if the search has failed. */
  onRetry?: () => unknown;
  error?: unknown;
}

/** Shown instead of an empty list: a loading indicator, an error, or that nothing was found. */
const NoResults = ({
  text,
  isLoading,
  onRetry,
  error,
}: Pick<Props<unknown>, 'text' | 'isLoading' | 'onRetry' | 'error'>) => {
  const st = useStr();
  if (isLoading) return <LottieLoadingView size={24} style={{ marginTop: 48 }} />;
  if (onRetry) return <InlineRetry error={error} onRetry={onRetry} style={{ paddingTop: 64 }} />;
  return (
    <EmptyComponent
      drawing="search"
      text={st('search_none', { text: text.trim() })}
      style={{ paddingTop: 64 }}
    />
  );
};

/** List of search results. Shows a message if there are none. */
export const SearchResultList = <Result,>({ text, results, renderResult, ...props }: Props<Result>) => {
  const { keyOf, typeOf, isLoading = false, onEndReached, onRetry, error } = props;
  const { bottom } = useSafeAreaInsets();
  const list = useRef<FlashListRef<Result>>(null);
  const scrollOffsetProps = useRestoredScrollOffset(list);
  const scrollToTop = useEffectEvent((_text: string) =>
    list.current?.scrollToOffset({ offset: 0, animated: false }),
  );
  // Shows the best results after each change of the text. `scrollToTop` doesn't use the text, but the effect must depend on it.
  useEffect(() => scrollToTop(text), [text]);
  return (
    <FlashList
      ref={list}
      {...scrollOffsetProps}
      data={results}
      keyExtractor={keyOf}
      getItemType={typeOf}
      renderItem={({ item }) => renderResult(item)}
      maintainVisibleContentPosition={{ disabled: true }}
      keyboardShouldPersistTaps="handled"
      {...closeKeyboardOnDrag}
      contentContainerStyle={{ paddingBottom: bottom + 20 }}
      onEndReached={onEndReached}
      onEndReachedThreshold={0.3}
      ListEmptyComponent={<NoResults {...{ text, isLoading, onRetry, error }} />}
      ListFooterComponent={
        isLoading && results.length > 0 ? <LottieLoadingView size={24} style={{ margin: 16 }} /> : undefined
      }
    />
  );
};
