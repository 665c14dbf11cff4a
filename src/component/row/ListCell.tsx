import { useFlashListContext } from '@shopify/flash-list';
import type { Ref } from 'react';
import { View, type ViewProps } from 'react-native';

interface Props extends ViewProps {
  index: number;
  ref?: Ref<View>;
}

/**
 * Holds a row of a list that can lose rows. Views tell their size a moment after it has changed: when fewer rows are being
 * drawn by then, the list knows no such place any more, and would fail.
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
