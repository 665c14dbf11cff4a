import type { Node } from './layout';
import { seen } from './seen';
import { textOf } from './textSize';

// What a person sees on a phone.

const isText = ({ view }: Node) => view === 'RCTText' || view === 'RCTVirtualText';

/** All views that are seen, each with those around it, the nearest first. */
const paths = (node: Node, around: Node[] = []): [Node, ...Node[]][] => [
  [node, ...around],
  ...(isText(node) ? [] : seen(node)).flatMap((child) => paths(child, [node, ...around])),
];

export const textsOf = (page: Node) => paths(page).flatMap(([node]) => (isText(node) ? textOf(node) : []));

/** Nothing is said, but perhaps a title. */
export const isBlank = (page: Node) =>
  paths(page).every(([node]) => !isText(node) || node.props.role === 'heading' || !textOf(node).trim());

/** What stands in what. */
export const outlineOf = (page: Node) =>
  paths(page).map(([node, ...around]) => {
    const { accessibilityLabel: label, testID } = node.props;
    const words = [isText(node) && `"${textOf(node)}"`, label && `[${label}]`, testID && `#${testID}`];
    return `${'  '.repeat(around.length)}${[node.view, ...words].filter(Boolean).join(' ')}`;
  });

/** Where a finger and the keyboard get to: the uppermost sheet or dialog, else the whole page. */
export const frontOf = (page: Node) =>
  paths(page).findLast(([node]) => node.props.role === 'dialog')?.[0] ?? page;

/** Something stands for what is to come. */
export const isLoading = (page: Node) =>
  paths(page).some(([{ props }]) => props.accessibilityLabel === 'Loading');

export const canFill = ({ view }: Node) => view === 'AndroidTextInput';
export const fieldsOf = (page: Node) => paths(page).flatMap(([node]) => (canFill(node) ? node : []));
export const isSwitch = ({ view }: Pick<Node, 'view'>) => view === 'AndroidSwitch';
export const canPress = ({ view, props }: Node) =>
  Boolean(props.onClick || isSwitch({ view })) &&
  !(props.accessibilityState as { disabled?: boolean } | undefined)?.disabled;

/** All that can be pressed, each with its name, and the texts of which that consists. */
export const buttonsOf = (page: Node) =>
  paths(page).flatMap(([node]) => {
    if (!canPress(node)) return [];
    const label = node.props.accessibilityLabel;
    const texts = label === undefined ? textsOf(node) : [String(label)];
    return { view: node, name: texts.join(' '), texts };
  });

/** Marks for the direction of lines are no letters. */
const lettersOf = (text: unknown) => (typeof text === 'string' ? text.replaceAll(/\p{Cf}/gu, '') : undefined);

/** Any text stands for "…", and for the "{amount}" of a text. */
const gap = /…|\{\w+\}/;

/** Such views with one of these texts or labels in them or on them; "Futures…" is one that begins so. */
export const findViews = (page: Node, names: string[], isMeant: (node: Node) => boolean) => {
  const says = (text: unknown) =>
    names.some((name) => {
      const letters = lettersOf(text);
      const [start = '', end] = name.split(gap);
      return end === undefined ? letters === name : letters?.startsWith(start) && letters.endsWith(end);
    });
  const found = paths(page).flatMap((path) => {
    const { accessibilityLabel, placeholder, testID } = path[0].props;
    const isNamed = [accessibilityLabel, placeholder, testID, isText(path[0]) && textOf(path[0])].some(says);
    return (isNamed && path.find(isMeant)) || [];
  });
  return [...new Set(found)];
};
