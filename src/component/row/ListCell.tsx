import { useFlashListContext } from '@shopify/flash-list';
import type { Ref } from 'react';
import { View, type ViewProps } from 'react-native';

interface Props extends ViewProps {
  index: number;
  ref?: Ref<View>;
}

/**
 * `CellRendererComponent` for lists whose rows can be removed. Layout events arrive late, and the list would fail for an index
 * that no longer exists.
 */
export const ListCell = ({ index, onLayout, ...view }: Props) => {
  const list = useFlashListContext();
  return (
    <View
      {...view}
      onLayout={(event) => {
        if (list?.getRef()?.getLayout(index)) onLayout?.(event);
      }}
    />
  );
};
