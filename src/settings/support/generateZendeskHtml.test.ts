/*
 * Tests the generated page by running its inline script against a fake widget and comparing the
 * recorded calls and the page's title. Checking results instead of the HTML text shows that
 * escaped values come back unchanged once the script is parsed.
 */
import { expect, test } from 'vitest';
import { generateZendeskHtml } from './generateZendeskHtml';

const visitor = { zenDeskKey: 'k"1', userName: 'Ann', userEmail: 'ann@velkor.test' };

/** Runs the page's own script as a browser would: up to the first end of a script. */
const run = (more: object) => {
  const html = generateZendeskHtml({ ...visitor, ...more });
  // The loader's tag has attributes, so the pattern skips it. The lazy match stops at the first
  // closing tag: a name that got one through unescaped would cut the script short and fail the
  // test.
  const script = /<script>\s*(document\.title[^]*?)<\/script>/.exec(html)?.[1] ?? '';
  const [calls, document]: [unknown[][], { title?: string }] = [[], {}];
  const zE = (...call: unknown[]) => calls.push(call);
  // oxlint-disable-next-line no-new-func, typescript/no-implied-eval
  new Function('window', 'document', 'zE', script)({ zE }, document, zE);
  return { html, calls, title: document.title };
};

const locked = (value: string) => ({ value, readOnly: true });

test.each([
  ['Ann', undefined],
  [`O'Neil \\ "x"\n</script><!-- \u2028 $' $& {{USER_EMAIL}} {{ZENDESK_KEY}}`, '+353850000000'],
])('support sees the name as the user writes it: %j', (userName, userPhone) => {
  // A token of only whitespace counts as none, so the fields are prefilled.
  const { calls, title } = run({ userName, userPhone, jwtToken: ' \n ' });
  const fields = { name: locked(userName), email: locked('ann@velkor.test'), phone: locked(userPhone ?? '') };
  expect(calls).toEqual([['webWidget', 'prefill', fields]]);
  expect(title).toBe(`${userName} ann@velkor.test`);
});

test('a token signs the user in, as it was given', () => {
  const { html, calls, title } = run({ jwtToken: " a.b'c " });
  expect(calls).toMatchObject([['webWidget', 'updateSettings', {}]]);
  const [[, , settings] = []] = calls as [string, string, Settings][];
  let token: string | undefined;
  // The token is inside a function, which can't be compared by value, so the test calls it as the
  // widget would.
  settings?.webWidget.authenticate.chat.jwtFn((given) => (token = given));
  expect([token, title]).toEqual([" a.b'c ", 'Ann ann@velkor.test']);
  expect(html).toContain('?key=k&#34;1"');
});

interface Settings {
  webWidget: { authenticate: { chat: { jwtFn: (callback: (token: string) => void) => void } } };
}

// The order matters: a logout after the prefill would come too late to separate the two users.
test('whoever wrote here last is signed out before somebody else is told to the widget', () => {
  expect(run({ isNew: true }).calls.map(([, call]) => call)).toEqual(['logout', 'prefill']);
});

test('a guest is asked by the widget itself', () => {
  expect(run({ userName: '', userEmail: '' }).calls).toEqual([]);
});
