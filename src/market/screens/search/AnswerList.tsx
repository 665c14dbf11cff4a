/*
 * Renders the answers of a search as a recycling list and decides what stands in for them while
 * there are none. The caller owns the data, the paging and the retry. The component itself holds
 * only a reference to the list, which serves both to restore the scroll offset and to jump to the
 * top when the text changes.
 */
import { FlashList, type FlashListRef } from '@shopify/flash-list';
import { type ReactElement, useEffect, useEffectEvent, useRef } from 'react';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useStr } from '@/base/texts/translate';
import { useRestoredScrollOffset } from '@/component/list/useRestoredScrollOffset';
import { EmptyComponent } from '@/component/loading/EmptyComponent';
import { LottieLoadingView } from '@/component/loading/LottieLoadingView';
import { TryAgain } from '@/component/loading/TryAgain';

interface Props<Answer> {
  /** What was searched for. */
  text: string;
  answers: readonly Answer[];
  /**
   * Must be unique among the answers and stay the same while more are loaded, since the list
   * identifies its rows by it.
   */
  keyOf: (answer: Answer) => string;
  /** Rows that look alike take each other's place. */
  typeOf?: (answer: Answer) => string;
  renderAnswer: (answer: Answer) => ReactElement;
  /** More answers are on their way. */
  isLoading?: boolean;
  onEndReached?: () => void;
  /** Asks again, where the answers could not be loaded. */
  onRetry?: () => unknown;
  error?: unknown;
}

/** The answers of a search, or that there are none. */
export const AnswerList = <Answer,>({ text, answers, renderAnswer, ...props }: Props<Answer>) => {
  const { keyOf, typeOf, isLoading = false, onEndReached, onRetry, error } = props;
  const st = useStr();
  const { bottom } = useSafeAreaInsets();
  const list = useRef<FlashListRef<Answer>>(null);
  const keepOffset = useRestoredScrollOffset(list);
  // The parameter is unused: it ties the call to the text, which the effect needs as its
  // dependency.
  const showBest = useEffectEvent((_text: string) =>
    list.current?.scrollToOffset({ offset: 0, animated: false }),
  );
  // The best answers to another text stand at the top.
  useEffect(() => showBest(text), [text]);
  // While `answers` is empty, loading wins over a retry, and a retry over the message that nothing
  // was found. Once there are answers, loading shows in the footer instead, so the two indicators
  // never appear together.
  return (
    <FlashList
      ref={list}
      {...keepOffset}
      data={answers}
      keyExtractor={keyOf}
      getItemType={typeOf}
      renderItem={({ item }) => renderAnswer(item)}
      maintainVisibleContentPosition={{ disabled: true }}
      keyboardShouldPersistTaps="handled"
      keyboardDismissMode="on-drag"
      contentContainerStyle={{ paddingBottom: bottom + 20 }}
      onEndReached={onEndReached}
      onEndReachedThreshold={0.3}
      ListEmptyComponent={
        isLoading ? (
          <LottieLoadingView size={24} style={{ marginTop: 48 }} />
        ) : onRetry ? (
          <TryAgain error={error} onRetry={onRetry} style={{ paddingTop: 64 }} />
        ) : (
          <EmptyComponent
            drawing="search"
            text={st('search_none', { text: text.trim() })}
            style={{ paddingTop: 64 }}
          />
        )
      }
      ListFooterComponent={
        isLoading && answers.length > 0 ? <LottieLoadingView size={24} style={{ margin: 16 }} /> : undefined
      }
    />
  );
};
