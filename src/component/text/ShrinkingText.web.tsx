import { Text, type TextProps } from 'react-native';

const fitText = (textElement: HTMLElement) => {
  const container = textElement.parentElement;
  if (!container) return;
  const isTight = container.clientWidth > 1 && container.clientWidth < textElement.offsetWidth;
  // One pixel stays free, as browsers round both widths. The text is scaled, but keeps its layout width. The container therefore
  // keeps its size, and measuring causes no loop.
  textElement.style.scale = isTight ? String((container.clientWidth - 1) / textElement.offsetWidth) : '';
  if (isTight)
    textElement.style.transformOrigin = getComputedStyle(container).direction === 'rtl' ? 'right' : 'left';
};

const textByElement = new WeakMap<Element, HTMLElement>();
let observer: ResizeObserver | undefined;
/**
 * One observer for all texts, which reports all changed widths once per frame before painting. Lists render hundreds of numbers
 * while scrolling, and measuring each one separately would force a layout every time.
 */
const getObserver = () =>
  (observer ??= new ResizeObserver((changes) => {
    for (const textElement of new Set(changes.map(({ target }) => textByElement.get(target))))
      if (textElement) fitText(textElement);
  }));

const observeText = (textElement: HTMLElement | null) => {
  const container = textElement?.parentElement;
  if (!textElement || !container) return undefined;
  const observedElements = [textElement, container];
  for (const element of observedElements) {
    textByElement.set(element, textElement);
    getObserver().observe(element);
  }
  return () => {
    for (const element of observedElements) getObserver().unobserve(element);
  };
};

/** The browser version, as browsers don't shrink text to fit. */
export const ShrinkingText = ({ style, children, ...props }: TextProps) => (
  <Text numberOfLines={1} {...props} style={[textStyle, style]}>
    <span ref={observeText} style={{ display: 'inline-block' }}>
      {children}
    </span>
  </Text>
);

const textStyle = { flexShrink: 1, textOverflow: 'clip' } as const;
