import { Text, type TextProps } from 'react-native';

const fit = (words: HTMLElement) => {
  const place = words.parentElement;
  if (!place) return;
  const isTight = place.clientWidth > 1 && place.clientWidth < words.offsetWidth;
  // Drawn smaller, they still ask for their whole width: their place stays the same, and nothing measures in circles.
  words.style.scale = isTight ? String((place.clientWidth - 1) / words.offsetWidth) : '';
  if (isTight) words.style.transformOrigin = getComputedStyle(place).direction === 'rtl' ? 'right' : 'left';
};

const wordsIn = new WeakMap<Element, HTMLElement>();
let widths: ResizeObserver | undefined;
/**
 * Tells of all widths that have changed, once a frame and before it is painted. Lists draw hundreds of figures while they
 * scroll: each that asks for itself has the browser lay out the page once more.
 */
const watched = () =>
  (widths ??= new ResizeObserver((changes) => {
    for (const words of new Set(changes.map(({ target }) => wordsIn.get(target)))) if (words) fit(words);
  }));

const follow = (words: HTMLElement | null) => {
  const place = words?.parentElement;
  if (!words || !place) return undefined;
  const both = [words, place];
  for (const box of both) {
    wordsIn.set(box, words);
    watched().observe(box);
  }
  return () => {
    for (const box of both) watched().unobserve(box);
  };
};

/** The same for browsers, which don't fit letters by themselves. */
export const FigureText = ({ style, children, ...props }: TextProps) => (
  <Text numberOfLines={1} {...props} style={[place, style]}>
    <span ref={follow} style={{ display: 'inline-block' }}>
      {children}
    </span>
  </Text>
);

const place = { flexShrink: 1, textOverflow: 'clip' } as const;
