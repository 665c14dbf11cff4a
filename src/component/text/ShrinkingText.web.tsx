import { Text, type TextProps } from 'react-native';

const fitText = (words: HTMLElement) => {
  const container = words.parentElement;
  if (!container) return;
  const isTight = container.clientWidth > 1 && container.clientWidth < words.offsetWidth;
  // The text is scaled, but keeps its layout width. The container therefore keeps its size, and measuring causes no loop.
  words.style.scale = isTight ? String((container.clientWidth - 1) / words.offsetWidth) : '';
  if (isTight)
    words.style.transformOrigin = getComputedStyle(container).direction === 'rtl' ? 'right' : 'left';
};

const textByElement = new WeakMap<Element, HTMLElement>();
let observer: ResizeObserver | undefined;
/**
 * One observer for all texts, which reports all changed widths once per frame before painting. Lists render hundreds of numbers
 * while scrolling, and measuring each one separately would force a layout every time.
 */
const getObserver = () =>
  (observer ??= new ResizeObserver((changes) => {
    for (const words of new Set(changes.map(({ target }) => textByElement.get(target))))
      if (words) fitText(words);
  }));

const observeText = (words: HTMLElement | null) => {
  const container = words?.parentElement;
  if (!words || !container) return undefined;
  const both = [words, container];
  for (const box of both) {
    textByElement.set(box, words);
    getObserver().observe(box);
  }
  return () => {
    for (const box of both) getObserver().unobserve(box);
  };
};

/** The browser version, as browsers don't shrink text to fit. */
export const ShrinkingText = ({ style, children, ...props }: TextProps) => (
  <Text numberOfLines={1} {...props} style={[container, style]}>
    <span ref={observeText} style={{ display: 'inline-block' }}>
      {children}
    </span>
  </Text>
);

const container = { flexShrink: 1, textOverflow: 'clip' } as const;
