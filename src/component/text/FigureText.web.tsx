import { useLayoutEffect, useRef } from 'react';
import { Text, type TextProps } from 'react-native';

/** The same for browsers, which don't fit letters by themselves. */
export const FigureText = ({ style, children, ...props }: TextProps) => {
  const words = useRef<HTMLSpanElement>(null);
  const fit = () => {
    const [inner, place] = [words.current, words.current?.parentElement];
    if (!inner || !place) return;
    const isTight = place.clientWidth > 1 && place.clientWidth < inner.offsetWidth;
    // Drawn smaller, it still asks for its whole width: its place stays the same, and nothing measures in circles.
    inner.style.scale = isTight ? String((place.clientWidth - 1) / inner.offsetWidth) : '';
    if (isTight) inner.style.transformOrigin = getComputedStyle(place).direction === 'rtl' ? 'right' : 'left';
  };
  useLayoutEffect(fit);
  return (
    <Text numberOfLines={1} {...props} onLayout={fit} style={[place, style]}>
      <span ref={words} style={{ display: 'inline-block' }}>
        {children}
      </span>
    </Text>
  );
};

const place = { flexShrink: 1, textOverflow: 'clip' } as const;
