import type { FlashListRef } from '@shopify/flash-list';
import { type ComponentProps, type ComponentType, type ReactElement, useRef, useState } from 'react';
import { View } from 'react-native';
import { type PlainMessageId, useStr } from '@/base/texts/translate';
import { BackToTopButton, showTopViewHeight } from '@/component/button/BackToTopButton';
import { PagedList } from '@/component/list/PagedList';
import type { ShownList } from '@/component/list/useLookOn';

/** A list of the wallet, as `listKinds` tells it: what is asked stands in `WalletAccountService`. */
export interface ListKind<Item> {
  keyOf: (item: Item) => string;
  /** `before`: the row above, by which a row knows whether a new day begins. */
  Row: ComponentType<{ item: Item; before?: Item }>;
  /** Said where there is nothing. */
  none: PlainMessageId;
}

interface Props<Item> {
  kind: ListKind<Item>;
  list: ShownList<Item>;
  /** Stands above the rows and scrolls with them. */
  header?: ReactElement;
  /** In place of the kind's own words, perhaps with a way on. */
  none?: ComponentProps<typeof PagedList<Item>>['none'];
}

/** The one list of the wallet: whatever comes in rows. */
export const WalletList = <Item,>({ kind, list, header, none }: Props<Item>) => {
  const st = useStr();
  const { Row, keyOf } = kind;
  const shown = useRef<FlashListRef<Item>>(null);
  const [isFarDown, setFarDown] = useState(false);
  return (
    <View style={{ flex: 1 }}>
      <PagedList
        listRef={shown}
        onScroll={({ nativeEvent }) => setFarDown(nativeEvent.contentOffset.y > showTopViewHeight)}
        list={list}
        header={header}
        none={none ?? st(kind.none)}
        keyExtractor={keyOf}
        renderItem={({ item, index }) => <Row item={item} before={list.listData?.[index - 1]} />}
      />
      {isFarDown && <BackToTopButton listRef={shown} />}
    </View>
  );
};
