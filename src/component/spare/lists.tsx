// Spare: belongs to the interface of this area, but no page uses it at present.

import type { FlashListProps } from '@shopify/flash-list';
import { useState } from 'react';
import type { StyleProp, TextStyle } from 'react-native';
import { RadioButton, RadioGroup } from '@/component/choice/RadioGroup';
import { RefreshFlatList } from '@/component/list/RefreshFlatList';
import { RefreshState } from '@/component/list/RefreshState';
import { SettingItemRight, SettingValue } from '@/component/row/SettingItem';

export const SettingItemRightText = (props: { text?: string; textStyle?: StyleProp<TextStyle> }) => (
  <SettingItemRight>
    <SettingValue {...props} />
  </SettingItemRight>
);

/** What a list request loads: pages by token, pages by number, or details. */
export enum ReqBaseType {
  ReqBaseListToken,
  ReqBaseListPage,
  ReqBaseDetail,
}

interface Props<Item> extends Pick<FlashListProps<Item>, 'data' | 'renderItem' | 'keyExtractor' | 'style'> {
  getLatestData: () => void;
  getNextPageData: () => void;
  dataFetching: boolean;
}

/** A paged list that uses the functions of a request hook. */
export const RefreshList = <Item,>({
  getLatestData,
  getNextPageData,
  dataFetching,
  ...list
}: Props<Item>) => {
  // While the first page is loading, the indicator is at the top of the list, otherwise at its end.
  const [isFromStart, setFromStart] = useState(true);
  const isEmpty = !list.data?.length;
  const busyState = isEmpty || isFromStart ? RefreshState.HeaderRefreshing : RefreshState.FooterRefreshing;
  const idleState = isEmpty ? RefreshState.EmptyData : RefreshState.Idle;
  return (
    <RefreshFlatList
      {...list}
      refreshState={dataFetching ? busyState : idleState}
      onHeaderRefresh={() => {
        setFromStart(true);
        getLatestData();
      }}
      onFooterRefresh={() => {
        setFromStart(false);
        getNextPageData();
      }}
    />
  );
};

/** The app's radio buttons: `<Radio.Group options={…} selected={…} onChange={…} />`. */
export const Radio = { Group: RadioGroup, Button: RadioButton };
