import type { Node } from './layout';
import { textOf } from './textSize';
import { visibleChildren } from './visibleChildren';

// Reads the visible content of a page.

const isText = ({ view }: Node) => view === 'RCTText' || view === 'RCTVirtualText';

/** All visible views, each followed by its parents. */
const paths = (node: Node, around: Node[] = []): [Node, ...Node[]][] => [
  [node, ...around],
  ...(isText(node) ? [] : visibleChildren(node)).flatMap((child) => paths(child, [node, ...around])),
];

export const textsOf = (page: Node) => paths(page).flatMap(([node]) => (isText(node) ? textOf(node) : []));

/** All visible views for which `matches` is true. */
export const findAll = (page: Node, matches: (node: Node) => boolean) =>
  paths(page).flatMap(([node]) => (matches(node) ? node : []));

/** Whether the page shows no text, except for a title. */
export const isBlank = (page: Node) =>
  paths(page).every(([node]) => !isText(node) || node.props.role === 'heading' || !textOf(node).trim());

/** An indented list of all views. */
export const outlineOf = (page: Node) =>
  paths(page).map(([node, ...around]) => {
    const { accessibilityLabel: label, testID } = node.props;
    const words = [isText(node) && `"${textOf(node)}"`, label && `[${label}]`, testID && `#${testID}`];
    return `${'  '.repeat(around.length)}${[node.view, ...words].filter(Boolean).join(' ')}`;
  });

/** The topmost sheet or dialog, or else the whole page. Only this part can be used. */
export const topLayerOf = (page: Node) =>
  paths(page).findLast(([node]) => node.props.role === 'dialog')?.[0] ?? page;

/** Whether the page shows a placeholder for data that is still loading. */
export const isLoading = (page: Node) =>
  paths(page).some(([{ props }]) => props.accessibilityLabel === 'Loading');

// The simulated phones all have Android's views. Those that simulate iPhones only differ in their number formats.
export const canFill = ({ view }: Node) => view === 'AndroidTextInput';
export const fieldsOf = (page: Node) => paths(page).flatMap(([node]) => (canFill(node) ? node : []));
export const isSwitch = ({ view }: Pick<Node, 'view'>) => view === 'AndroidSwitch';
export const canPress = ({ view, props }: Node) =>
  Boolean(props.onClick || isSwitch({ view })) &&
  !(props.accessibilityState as { disabled?: boolean } | undefined)?.disabled;

/** All enabled buttons, with their names and the texts in them. */
export const buttonsOf = (page: Node) =>
  paths(page).flatMap(([node]) => {
    if (!canPress(node)) return [];
    const label = node.props.accessibilityLabel;
    const texts = label === undefined ? textsOf(node) : [String(label)];
    return { view: node, name: texts.join(' '), texts };
  });

/** Removes invisible marks for the text direction. */
const lettersOf = (text: unknown) => (typeof text === 'string' ? text.replaceAll(/\p{Cf}/gu, '') : undefined);

/** "…" and placeholders such as "{amount}" match any text. */
const wildcard = /…|\{\w+\}/;

/** Matches whole texts. */
const patternOf = (name: string) => {
  const parts = name.split(wildcard).map((part) => part.replaceAll(/[$()*+.?[\\\]^{|}]/g, String.raw`\$&`));
  return new RegExp(`^${parts.join('.*')}$`, 's');
};

/**
 * Finds views for which `matches` is true, such as `canPress`, by one of these names: their text, label, placeholder or test id,
 * or that of a view in them.
 */
export const findViews = (page: Node, names: string[], matches: (node: Node) => boolean) => {
  const patterns = names.map(patternOf);
  const isNamedLike = (text: unknown) => {
    const letters = lettersOf(text);
    return letters !== undefined && patterns.some((pattern) => pattern.test(letters));
  };
  const found = paths(page).flatMap((path) => {
    const { accessibilityLabel, placeholder, testID } = path[0].props;
    const isNamed = [accessibilityLabel, placeholder, testID, isText(path[0]) && textOf(path[0])].some(
      isNamedLike,
    );
    return (isNamed && path.find(matches)) || [];
  });
  return [...new Set(found)];
};
