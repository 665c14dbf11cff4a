/*
 * Builds small trees of nodes by hand, lays them out on a screen of fixed size, and compares the
 * resulting rectangles, in which the expected numbers can be worked out on paper. `view` and
 * `text` create the nodes, and `place` finds the rectangle of one of them by its tag. Later tests
 * pass the same layout to `misplaced` and check its messages. The last one needs no layout, as it
 * searches a tree by name.
 */
import { expect, test } from 'vitest';
import { layOut, misplaced, type Node } from './layout';
import { findViews } from './page';
import { textOf } from './textSize';

const screen = { width: 400, height: 800 };
/**
 * Layouts are looked up by tag, so two nodes of a tree must not share one.
 */
let tag = 0;
const view = (props: Node['props'], ...children: Node[]): Node => ({
  tag: ++tag,
  view: 'RCTView',
  props,
  children,
});
/**
 * The words are in a child of their own. Replacing `view` after the spread keeps the tag and
 * children.
 */
const text = (words: string, props: Node['props'] = {}): Node => ({
  ...view(props, { ...view({}), view: 'RCTRawText', text: words }),
  view: 'RCTText',
});
const place = async (root: Node, node: Node, isRightToLeft = false) =>
  (await layOut(root, screen, isRightToLeft)).get(node.tag);

test('lays out views like phones: shrinking, percentages, growing, and mirrored for right-to-left languages', async () => {
  // Both are 100 higher than the screen, but only the one with `flexShrink` gives way.
  const shrinking = view({ flexShrink: 1, height: 900 });
  const fixed = view({ height: 900 });
  expect(await place(view({}, shrinking), shrinking)).toMatchObject({ width: 400, height: 800 });
  expect(await place(view({}, fixed), fixed)).toMatchObject({ height: 900 });

  // Half of the 360 between the paddings. Its margin of 10 follows the padding.
  const half = view({ width: '50%', aspectRatio: 2, marginLeft: 10, borderWidth: 1 });
  // The left edge is 20 + 10, and the aspect ratio makes the height 180 / 2. The border lies
  // within these sizes.
  expect(await place(view({ paddingHorizontal: 20 }, half), half)).toEqual({
    x: 30,
    y: 0,
    width: 180,
    height: 90,
  });
  // Mirrored, the margin is on the right: 400 - 20 - 10 - 180.
  expect(await place(view({ paddingHorizontal: 20 }, half), half, true)).toMatchObject({ x: 190 });

  const last = view({ flex: 1 });
  // Starts after 92 + 8, and takes the remaining 300 of 400.
  expect(await place(view({ flexDirection: 'row', gap: 8 }, view({ width: 92 }), last), last)).toMatchObject({
    x: 100,
    width: 300,
  });
});

test('wraps a text at the available width, up to its maximum number of lines', async () => {
  const heightOf = async (words: string, props?: Node['props']) => {
    const node = text(words, { fontSize: 10, lineHeight: 20, ...props });
    return (await place(view({}, view({ width: 100 }, node)), node))?.height;
  };
  expect(await heightOf('a few words')).toBe(20);
  expect(await heightOf('a few words\nand more')).toBe(40);
  expect(await heightOf('a few words that fill three lines of a narrow page')).toBe(60);
  expect(await heightOf('a few words that fill three lines of a narrow page', { numberOfLines: 2 })).toBe(40);
  // Eleven characters with a width of 10 each.
  expect(await heightOf('在手机上显示的中文文字')).toBe(40);
});

test('reports texts without room, and texts that leave the screen', async () => {
  const find = async (...children: Node[]) => {
    const root = view({}, ...children);
    return misplaced(root, await layOut(root, screen, false));
  };
  // The label belongs to the outer view, and messages put it before the text: Order > "Limit".
  const menu = (style: Node['props']) =>
    view(
      { flexDirection: 'row', accessibilityLabel: 'Order' },
      view(style, text('Limit', { flexShrink: 1 })),
    );
  // With "flex: 1", phones ignore the basis "auto", so the text gets no width.
  expect(await find(menu({ flex: 1, flexGrow: 0, flexBasis: 'auto' }))).toEqual([
    expect.stringContaining('Order > "Limit": has no room'),
  ]);
  expect(await find(menu({ flexGrow: 0, flexShrink: 1, flexBasis: 'auto' }))).toEqual([]);

  // A function, so that each tree gets new nodes. The first view leaves only 10 of 400 for the
  // text, which doesn't shrink.
  const wide = () => view({ flexDirection: 'row' }, view({ width: 390 }), text('Last price'));
  expect(await find(wide())).toEqual([expect.stringContaining('"Last price": leaves the screen')]);
  // Texts in scroll views and hidden views aren't reported.
  expect(await find({ ...wide(), view: 'AndroidHorizontalScrollView' })).toEqual([]);
  expect(await find(view({ display: 'none' }, wide()))).toEqual([]);
  // The text is as wide as the screen, so the shift moves its right edge from 400 to 420.
  expect(await find(view({ transform: [{ translateX: 20 }] }, text('Last price')))).toEqual([
    expect.stringContaining('"Last price": leaves the screen (from 20 to 420)'),
  ]);
});

test('on tablets, reports pages that are wider than the app, except for separate windows', async () => {
  const page = (width: number) => view({ width, alignSelf: 'center' }, text('Last price'));
  const find = async (root: Node) => misplaced(root, await layOut(root, { width: 800, height: 1280 }, false));
  // The app is at most 480 wide.
  expect(await find(view({}, page(480)))).toEqual([]);
  // This page fits the screen of 800, so only the narrower limit of the app can cause the report.
  expect(await find(view({}, page(800)))).toEqual([
    expect.stringContaining('leaves the screen (from 0 to 800)'),
  ]);
  expect(await find(view({}, { ...page(800), view: 'RCTModalHostView' }))).toEqual([]);
});

test.each([
  ['Sell {amount} {coin} at {price}?', ['Sell 2 BTC at 60,000?']],
  ['{amount} USDT', ['5 USDT']],
  ['5 USDT', ['5 USDT']],
])('finds views by the name %s, in which placeholders stand for any text: %j', (name, expected) => {
  // Contains both texts in each case, so a name that matches too much fails as well.
  const page = view({}, text('5 USDT'), text('Sell 2 BTC at 60,000?'));
  // The last argument could restrict the search, such as to views that can be pressed.
  expect(findViews(page, [name], () => true).map(textOf)).toEqual(expected);
});
