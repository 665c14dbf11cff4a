import type { FlashListRef } from '@shopify/flash-list';
import { type RefObject, useEffect, useRef } from 'react';
import type { NativeScrollEvent, NativeSyntheticEvent } from 'react-native';

/** Later it is the user who goes to the start. */
const settlingTime = 500;

/**
 * Browsers send a list back to its start when its page was hidden behind another one. This brings it to where it was;
 * the list tells of its scrolling by what is returned.
 */
export const useKeptOffset = <Item>(list: RefObject<FlashListRef<Item> | null>, isShown: boolean) => {
  const kept = useRef(0);
  const wasHidden = useRef(false);
  useEffect(() => {
    if (!isShown) {
      wasHidden.current = true;
      return undefined;
    }
    const settling = setTimeout(() => {
      wasHidden.current = false;
    }, settlingTime);
    return () => clearTimeout(settling);
  }, [isShown]);
  return ({ nativeEvent }: NativeSyntheticEvent<NativeScrollEvent>) => {
    if (!isShown) return;
    const { y } = nativeEvent.contentOffset;
    const isSentBack = wasHidden.current && y === 0;
    wasHidden.current = false;
    if (isSentBack) list.current?.scrollToOffset({ offset: kept.current, animated: false });
    else kept.current = y;
  };
};
