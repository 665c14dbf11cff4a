import type { Node } from '../layout';
import type { Place } from '../messages';
import { visibleChildren } from '../visibleChildren';
import { now } from './clock';
import { define, guard, nativePart, send } from './outside';
import { screen } from './setup';

// The native side of React Native's renderer: a tree of plain, immutable records. After each "drawn" message, the driver, the Node
// process that started the engine, calculates the layout and calls `place`.

type Props = Node['props'];

interface View extends Node {
  /** React's handle for the view, which receives its events. */
  instance: unknown;
  children: View[];
}

/** Heights and widths of the system's bars at the edges of the screen, in points. */
export const bars = { top: 24, bottom: 24, left: 0, right: 0 };

let root: View = { tag: 0, view: 'Root', props: {}, instance: null, children: [] };
let handleEvent = (_instance: unknown, _type: string, _event: object): void => undefined;

const dispatch = ({ instance, tag }: View, type: string, event: object = {}) =>
  guard(() => handleEvent(instance, type, { target: tag, timestamp: now(), ...event }));

const visit = (view: View, handle: (view: View) => void) => {
  handle(view);
  for (const child of view.children) visit(child, handle);
};

/** React removes a property by setting it to null. */
const withProps = (props: Props, changes: Props | null) => {
  const changed = { ...props, ...changes };
  for (const name in changes) if (changes[name] === null) delete changed[name];
  return changed;
};

/** Properties that animations have changed directly, without React. */
const animated = new Map<number, Props>();

const plain = ({ tag, view, props, children }: View): Node => ({
  tag,
  view,
  props: withProps(props, animated.get(tag) ?? null),
  text: view === 'RCTRawText' ? String(props.text) : undefined,
  children: visibleChildren({ view, children }).map(plain),
});
/** The visible views. Pages below the top one are left out. */
export const tree = () => plain(root);

/** Sends an event to a view. */
export const dispatchEvent = (tag: number, type: string, event?: object) =>
  visit(root, (view) => {
    if (view.tag === tag) dispatch(view, type, event);
  });

/** Results of the layout by tag. `x` and `y` are relative to the parent, `left` and `top` to the screen. */
const places = new Map<number, Place>();
/** Position of new views until the next layout: a single line. */
const newPlace: Place = { x: 0, y: 0, width: screen.width, height: 40, left: 0, top: 0 };
const placeOf = (view: Partial<View>) => places.get(view.tag ?? root.tag) ?? newPlace;

/** Stores the new layout, and sends events to views that listen for their size. */
export const place = (laidOut: [tag: number, place: Place][]) => {
  const moved = new Set<number>();
  for (const [tag, to] of laidOut) {
    const from = places.get(tag);
    if (!from || (['x', 'y', 'width', 'height'] as const).some((side) => from[side] !== to[side]))
      moved.add(tag);
    places.set(tag, to);
  }
  visit(root, (view) => {
    if (!moved.has(view.tag)) return;
    const { left, top, ...layout } = placeOf(view);
    if (view.props.onLayout) dispatch(view, 'topLayout', { layout });
    if (view.view === 'RNCSafeAreaProvider')
      dispatch(view, 'topInsetsChange', { insets: bars, frame: { ...layout, x: left, y: top } });
  });
};

/** Keyed by the tag of the child. Undefined until the current tree is searched for a parent. */
let parents: Map<number, View> | undefined;
/** Returns React's instance of the parent, to which events bubble. */
export const getParentNode = ({ tag }: View) => {
  if (!parents) {
    const found = new Map<number, View>();
    visit(root, (view) => view.children.forEach((child) => found.set(child.tag, view)));
    parents = found;
  }
  return parents.get(tag)?.instance ?? null;
};

type Callback = (...numbers: number[]) => void;
const onScreen = (view: Partial<View>): [number, number, number, number] => {
  const { left, top, width, height } = placeOf(view);
  return [left, top, width, height];
};

/** Functions by which the app measures views. */
export const measures = {
  measure: (view: View, callback: Callback) => {
    const { x, y, width, height, left, top } = placeOf(view);
    callback(x, y, width, height, left, top);
  },
  measureInWindow: (view: View, callback: Callback) => callback(...onScreen(view)),
  measureLayout: (view: View, above: View, _fail: () => void, callback: Callback) => {
    const [left, top, width, height] = onScreen(view);
    const [aboveLeft, aboveTop] = onScreen(above);
    callback(left - aboveLeft, top - aboveTop, width, height);
  },
  getBoundingClientRect: onScreen,
};

/** Replaces animated values by their current numbers, also inside objects and arrays. */
const withCurrentValues = (value: unknown): unknown => {
  if (Array.isArray(value)) return value.map(withCurrentValues);
  if (typeof value !== 'object' || !value) return value;
  // Animation objects of Reanimated.
  if ('onFrame' in value && 'current' in value) return value.current;
  return Object.fromEntries(Object.entries(value).map(([name, part]) => [name, withCurrentValues(part)]));
};

/** Called by animations. */
export const setNativeProps = ({ tag }: View, changes: Props) => {
  for (const name in changes) changes[name] = withCurrentValues(changes[name]);
  animated.set(tag, { ...animated.get(tag), ...changes });
  send('drawn', {});
};

const uiManager = {
  createNode: (tag: number, view: string, _root: number, props: Props, instance: unknown): View => ({
    tag,
    view,
    props: withProps({}, props),
    instance,
    children: [],
  }),
  cloneNodeWithNewChildren: (view: View, children: View[] = []) => ({ ...view, children }),
  cloneNodeWithNewProps: (view: View, changes: Props) => ({ ...view, props: withProps(view.props, changes) }),
  cloneNodeWithNewChildrenAndProps: (view: View, ...rest: [Props] | [View[], Props]) => {
    // Without a set of children, React appends them one by one afterwards.
    const [children, changes] = rest.length === 2 ? rest : [[], rest[0]];
    return { ...view, children, props: withProps(view.props, changes) };
  },
  createChildSet: () => [],
  // React appends children only to new views, before they become part of the tree.
  appendChild: (parent: View, child: View) => {
    parent.children.push(child);
    return parent;
  },
  appendChildToSet: (set: View[], child: View) => void set.push(child),
  completeRoot: (tag: number, children: View[]) => {
    root = { ...root, tag, children };
    parents = undefined;
    send('drawn', {});
  },
  registerEventHandler: (handler: typeof handleEvent) => {
    handleEvent = handler;
  },
  // React's constants for the priority of events.
  unstable_getCurrentEventPriority: () => 32,
  unstable_DiscreteEventPriority: 2,
  unstable_ContinuousEventPriority: 8,
  unstable_DefaultEventPriority: 32,
  unstable_IdleEventPriority: 268_435_456,
};
define('nativeFabricUIManager', nativePart('UIManager', uiManager));
