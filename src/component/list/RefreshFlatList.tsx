import { FlashList, type FlashListProps, type FlashListRef } from '@shopify/flash-list';
import { memo, type ReactElement, type Ref } from 'react';
import { Text, View } from 'react-native';
import { createStyles, useStyle } from '@/app/base/theme/styles';
import { useStr } from '@/app/base/texts/translate';
import { TouchableOpacity } from '../button/TouchableOpacity';
import { EmptyComponent } from '../view/EmptyComponent';
import { LottieLoadingView } from '../view/LottieLoadingView';
import { usePullToRefresh } from './RefreshControl';
import { RefreshState } from './RefreshState';

interface Props<Item> extends Omit<FlashListProps<Item>, 'onEndReached' | 'onRefresh' | 'refreshing'> {
  refreshState: RefreshState;
  /** Loads the first page again. */
  onHeaderRefresh?: () => void;
  /** Loads the next page. */
  onFooterRefresh?: () => void;
  listRef?: Ref<FlashListRef<Item>>;
}

interface FooterProps {
  state: RefreshState;
  onRetry?: () => void;
}

const Footer = ({ state, onRetry }: FooterProps) => {
  const style = useStyle(styles);
  const st = useStr();
  if (state === RefreshState.FooterRefreshing)
    return (
      <View style={style.footer}>
        <LottieLoadingView size={16} />
        <Text style={style.tip}>{st('list_loading_more')}</Text>
      </View>
    );
  if (state === RefreshState.Failure)
    return (
      <TouchableOpacity onPress={onRetry} style={style.footer}>
        <Text style={style.tip}>{st('list_load_failed')}</Text>
      </TouchableOpacity>
    );
  if (state !== RefreshState.NoMoreData) return null;
  return (
    <View style={style.footer}>
      <Text style={style.tip}>{st('list_no_more')}</Text>
    </View>
  );
};

const RefreshFlatListView = <Item,>(props: Props<Item>): ReactElement => {
  const { refreshState, onHeaderRefresh, onFooterRefresh, listRef, data, ...list } = props;
  const style = useStyle(styles);
  const st = useStr();
  const isEmpty = !data?.length;
  const { refreshControl, refreshButton } = usePullToRefresh({
    isRefreshing: refreshState === RefreshState.HeaderRefreshing,
    onRefresh: () => onHeaderRefresh?.(),
  });
  const emptyText =
    refreshState === RefreshState.Failure ? st('list_load_failed_empty') : st('future_no_data');
  return (
    <FlashList
      ref={listRef}
      data={data}
      refreshControl={onHeaderRefresh && refreshControl}
      ListHeaderComponent={onHeaderRefresh && refreshButton}
      ListEmptyComponent={
        refreshState === RefreshState.HeaderRefreshing || refreshState === RefreshState.Idle ? undefined : (
          <EmptyComponent
            text={emptyText}
            style={style.empty}
            buttonText={refreshState === RefreshState.Failure ? st('common_try_again') : undefined}
            onPress={onHeaderRefresh}
          />
        )
      }
      ListFooterComponent={isEmpty ? undefined : <Footer state={refreshState} onRetry={onFooterRefresh} />}
      onEndReachedThreshold={0.3}
      onEndReached={() => {
        if (!isEmpty && refreshState === RefreshState.Idle) onFooterRefresh?.();
      }}
      {...list}
    />
  );
};

/** A list that is loaded page by page. Its owner loads, and tells how it went. */
export const RefreshFlatList = memo(RefreshFlatListView) as typeof RefreshFlatListView;

const styles = createStyles((t) => ({
  footer: {
    width: '100%',
    minHeight: 50,
    padding: 10,
    gap: 8,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
  },
  tip: { fontSize: 12, color: t.c_6E727D_9AA0AA },
  empty: { paddingVertical: 64 },
}));
