import { useState } from 'react';
import type { LayoutChangeEvent } from 'react-native';

/** How large a view has turned out: `const [size, onLayout] = useComponentSize()`. */
export const useComponentSize = () => {
  const [size, setSize] = useState({ width: 0, height: 0 });
  const onLayout = ({ nativeEvent }: LayoutChangeEvent) => {
    const { width, height } = nativeEvent.layout;
    setSize({ width, height });
  };
  return [size, onLayout] as const;
};

/** The same, with its place in the view around it. */
export const useComponentRectangle = () => {
  const [rect, setRect] = useState({ x: 0, y: 0, width: 0, height: 0 });
  const onLayout = ({ nativeEvent }: LayoutChangeEvent) => setRect({ ...nativeEvent.layout });
  return [rect, onLayout] as const;
};
