import {
  Align,
  Direction,
  Display,
  Edge,
  Errata,
  FlexDirection,
  Gutter,
  Justify,
  loadYoga,
  type Node as YogaNode,
  Overflow,
  PositionType,
  Wrap,
} from 'yoga-layout/load';
import { appWidthLimit } from '../src/platform/page/appWidthLimit';
import { measurerOf, textOf } from './textSize';
import { visibleChildren } from './visibleChildren';

// Lays out the app's views as a phone does, with React Native's layout engine and its defaults.
//
// Not covered: exact widths of letters (they are estimated), the sizes of other native views, scroll positions of lists, and the
// contents of pictures and web views.

/** A view of React Native's renderer. Its style is part of its props. */
export interface Node {
  tag: number;
  view: string;
  props: Record<string, unknown>;
  /** Text of an RCTRawText. */
  text?: string;
  children: Node[];
}

interface Size {
  width: number;
  height: number;
}

export interface Frame extends Size {
  x: number;
  y: number;
}

type Length = number | 'auto' | `${number}%`;
const isLength = (value: unknown): value is Length =>
  typeof value === 'number' || (typeof value === 'string' && /^(auto|-?[\d.]+%)$/.test(value));
/** A length for properties that don't accept "auto". */
type Extent = Exclude<Length, 'auto'>;
const isExtent = (value: unknown): value is Extent => isLength(value) && value !== 'auto';

type Setter = (node: YogaNode, value: unknown) => void;

// These three functions create setters that ignore values of another type.
const length =
  (set: (node: YogaNode, value: Length) => void): Setter =>
  (node, value) => {
    if (isLength(value)) set(node, value);
  };
const extent =
  (set: (node: YogaNode, value: Extent) => void): Setter =>
  (node, value) => {
    if (isExtent(value)) set(node, value);
  };
const number =
  (set: (node: YogaNode, value: number) => void): Setter =>
  (node, value) => {
    if (typeof value === 'number') set(node, value);
  };
/** Creates a setter for an enum. Styles write its values in lower case, such as "space-between" for `SpaceBetween`. */
const word = <Value extends number>(
  values: Record<string, Value | string>,
  set: (node: YogaNode, value: Value) => void,
): Setter => {
  const known = new Map(Object.entries(values).map(([name, value]) => [name.toLowerCase(), value]));
  return (node, value) => {
    const found = known.get(String(value).replaceAll('-', ''));
    // Numeric enums also map their numbers to names, which are skipped here.
    if (typeof found === 'number') set(node, found);
  };
};

const edges = {
  '': Edge.All,
  Vertical: Edge.Vertical,
  Block: Edge.Vertical,
  Horizontal: Edge.Horizontal,
  Inline: Edge.Horizontal,
  Top: Edge.Top,
  BlockStart: Edge.Top,
  Bottom: Edge.Bottom,
  BlockEnd: Edge.Bottom,
  Left: Edge.Left,
  Right: Edge.Right,
  Start: Edge.Start,
  InlineStart: Edge.Start,
  End: Edge.End,
  InlineEnd: Edge.End,
};
const eachEdge = (nameOf: (edge: string) => string, setterOf: (edge: Edge) => Setter) =>
  Object.fromEntries(Object.entries(edges).map(([name, edge]) => [nameOf(name), setterOf(edge)]));

/** React Native's own names. Other insets are called "inset" and the edge, such as "insetBlockStart". */
const insetNames: Record<string, string> = {
  Top: 'top',
  Bottom: 'bottom',
  Left: 'left',
  Right: 'right',
  Start: 'start',
  End: 'end',
};

const setters: Record<string, Setter> = {
  width: length((node, value) => node.setWidth(value)),
  height: length((node, value) => node.setHeight(value)),
  minWidth: extent((node, value) => node.setMinWidth(value)),
  minHeight: extent((node, value) => node.setMinHeight(value)),
  maxWidth: extent((node, value) => node.setMaxWidth(value)),
  maxHeight: extent((node, value) => node.setMaxHeight(value)),
  aspectRatio: (node, value) => node.setAspectRatio(Number(value) || undefined),
  flex: number((node, value) => node.setFlex(value)),
  flexGrow: number((node, value) => node.setFlexGrow(value)),
  flexShrink: number((node, value) => node.setFlexShrink(value)),
  flexBasis: length((node, value) => node.setFlexBasis(value)),
  gap: extent((node, value) => void node.setGap(Gutter.All, value)),
  rowGap: extent((node, value) => void node.setGap(Gutter.Row, value)),
  columnGap: extent((node, value) => void node.setGap(Gutter.Column, value)),
  flexDirection: word(FlexDirection, (node, value) => node.setFlexDirection(value)),
  flexWrap: word(Wrap, (node, value) => node.setFlexWrap(value)),
  justifyContent: word(Justify, (node, value) => node.setJustifyContent(value)),
  alignContent: word(Align, (node, value) => node.setAlignContent(value)),
  alignItems: word(Align, (node, value) => node.setAlignItems(value)),
  alignSelf: word(Align, (node, value) => node.setAlignSelf(value)),
  position: word(PositionType, (node, value) => node.setPositionType(value)),
  direction: word(Direction, (node, value) => node.setDirection(value)),
  overflow: word(Overflow, (node, value) => node.setOverflow(value)),
  display: word(Display, (node, value) => node.setDisplay(value)),
  ...eachEdge(
    (edge) => `margin${edge}`,
    (edge) => length((node, value) => node.setMargin(edge, value)),
  ),
  ...eachEdge(
    (edge) => `padding${edge}`,
    (edge) => extent((node, value) => node.setPadding(edge, value)),
  ),
  ...eachEdge(
    (edge) => `border${edge}Width`,
    (edge) => number((node, value) => node.setBorder(edge, value)),
  ),
  ...eachEdge(
    (edge) => insetNames[edge] ?? `inset${edge}`,
    (edge) => extent((node, value) => node.setPosition(edge, value)),
  ),
};

/** In right-to-left languages, Android swaps "left" and "right". */
const mirrored = (name: string) =>
  name.replace(
    /Left|Right|^left$|^right$/,
    (side) => ({ Left: 'Start', Right: 'End', left: 'start', right: 'end' })[side] ?? side,
  );

/** Views that measure their own content, for the width that is available to them. */
const measurers: Record<string, (node: Node, fontScale?: number) => (availableWidth: number) => Size> = {
  RCTText: measurerOf,
  AndroidTextInput: (node, fontScale) => {
    const { text, placeholder } = node.props;
    const shown = measurerOf({ ...node, text: String(text || placeholder || ' ') }, fontScale);
    return (availableWidth) => shown(node.props.multiline ? availableWidth : Infinity);
  },
  AndroidSwitch: () => () => ({ width: 47, height: 27 }),
};
/** Default padding of Android's text fields. */
const fieldPadding = { paddingStart: 4, paddingEnd: 4, paddingTop: 10, paddingBottom: 11 };

const engine = loadYoga().then((yoga) => {
  const config = yoga.Config.create();
  // React Native also keeps these deviations from CSS.
  config.setErrata(Errata.All);
  // Doesn't round to whole pixels.
  config.setPointScaleFactor(0);
  return () => yoga.Node.create(config);
});

/** A modal fills the screen, wherever it is in the tree. */
const isWindow = ({ view }: Node) => view === 'RCTModalHostView';

/** Returns the frames of all views except parts of texts and drawings, relative to their parents. */
export const layOut = async (
  root: Node,
  screen: Size & { fontScale?: number },
  isRightToLeft: boolean,
): Promise<Map<number, Frame>> => {
  const createNode = await engine;
  const made: [Node, YogaNode][] = [];
  const make = (node: Node): YogaNode => {
    const laidOut = createNode();
    made.push([node, laidOut]);
    const props =
      node.view === 'AndroidTextInput' && !('padding' in node.props)
        ? { ...fieldPadding, ...node.props }
        : node.props;
    for (const [name, value] of Object.entries(props))
      setters[isRightToLeft ? mirrored(name) : name]?.(laidOut, value);
    const measure = measurers[node.view]?.(node, screen.fontScale);
    if (measure) laidOut.setMeasureFunc((width) => measure(Number.isNaN(width) ? Infinity : width));
    // SVG elements are positioned by their drawing.
    else if (!node.view.startsWith('RNSVG'))
      node.children.forEach((child, place) => laidOut.insertChild(make(child), place));
    if (node === root || isWindow(node)) {
      laidOut.setWidth(screen.width);
      laidOut.setHeight(screen.height);
    }
    return laidOut;
  };
  const top = make(root);
  top.calculateLayout(screen.width, screen.height, isRightToLeft ? Direction.RTL : Direction.LTR);
  const frames = new Map(
    made.map(([{ tag }, laidOut]) => {
      const { left: x, top: y, width, height } = laidOut.getComputedLayout();
      return [tag, { x, y, width, height }];
    }),
  );
  top.freeRecursive();
  return frames;
};

/** Distance from the layout position, such as that of a sheet that is still moving. */
const shiftOf = ({ transform }: Node['props']) => {
  const shift = { translateX: 0, translateY: 0 };
  for (const step of Array.isArray(transform) ? transform : [])
    for (const side of ['translateX', 'translateY'] as const)
      if (typeof step[side] === 'number') shift[side] += step[side];
  return shift;
};

/** Returns the frames of all views, relative to the screen. */
export const placesOf = (root: Node, frames: Map<number, Frame>): Map<number, Frame> => {
  const places = new Map<number, Frame>();
  const place = (node: Node, left: number, top: number) => {
    const frame = frames.get(node.tag);
    if (!frame) return;
    const { translateX, translateY } = shiftOf(node.props);
    const [x, y] = isWindow(node) ? [0, 0] : [left + frame.x + translateX, top + frame.y + translateY];
    places.set(node.tag, { ...frame, x, y });
    for (const child of node.children) place(child, x, y);
  };
  place(root, 0, 0);
  return places;
};

const scrollsSideways = ({ view }: Node) => /Horizontal|Pager/.test(view);

const nameOf = (node: Node) =>
  node.view === 'RCTText'
    ? `"${textOf(node)}"`
    : String(node.props.accessibilityLabel ?? node.props.testID ?? '');

/**
 * Finds views that leave the app's area at the sides, and texts without room. Each is named by the views around it. `widest`: the
 * maximum width of the app's area, which is centred on wider screens.
 */
export const misplaced = (root: Node, frames: Map<number, Frame>, widest = appWidthLimit): string[] => {
  const found: string[] = [];
  const places = placesOf(root, frames);
  const screen = places.get(root.tag)?.width ?? 0;
  const check = (node: Node, above: string[], canScroll: boolean, sideMargin: number) => {
    const place = places.get(node.tag);
    if (!place || node.props.opacity === 0) return;
    const name = nameOf(node);
    const path = name ? [...above, name] : above;
    const report = (what: string) => found.push(`${path.slice(-4).join(' > ')}: ${what}`);
    const { x, width, height } = place;
    if (node.view === 'RCTText') {
      if (/[^\s\p{Cf}]/u.test(textOf(node)) && (width < 1 || height < 1))
        report(`has no room (${width} x ${height})`);
    }
    if (name && !canScroll && (x < sideMargin - 0.5 || x + width > screen - sideMargin + 0.5)) {
      report(`leaves the screen (from ${Math.round(x)} to ${Math.round(x + width)})`);
      return;
    }
    // Modals may use the whole width.
    for (const child of visibleChildren(node))
      check(child, path, canScroll || scrollsSideways(node), isWindow(node) ? 0 : sideMargin);
  };
  check(root, [], false, Math.max(0, screen - widest) / 2);
  return found;
};

/**
 * Names of buttons in `part` that reach below `top`, where the keyboard or a system bar begins, and can't be scrolled into view.
 * Tabs are ignored: the tab bar may be covered.
 */
export const findCovered = (
  top: number,
  root: Node,
  frames: Map<number, Frame>,
  part: Node = root,
): string[] => {
  const places = placesOf(root, frames);
  const find = (node: Node): string[] => {
    const place = places.get(node.tag);
    if (!place || /Scroll/.test(node.view) || node.props.accessibilityRole === 'tab') return [];
    const name = nameOf(node) || textOf(node);
    if (name && node.props.onClick && place.y + place.height > top + 0.5) return [name];
    return visibleChildren(node).flatMap(find);
  };
  return find(part);
};
