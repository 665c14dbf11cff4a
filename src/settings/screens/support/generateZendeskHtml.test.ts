import { expect, test } from 'vitest';
import { generateZendeskHtml } from './generateZendeskHtml';

const visitor = { zenDeskKey: 'k"1', userName: 'Ann', userEmail: 'ann@velkor.test' };

/** Runs the page's script up to the first closing script tag, as a browser would. */
const run = (options: object) => {
  const html = generateZendeskHtml({ ...visitor, ...options });
  const script = /<script>\s*(document\.title[^]*?)<\/script>/.exec(html)?.[1] ?? '';
  const [calls, document]: [unknown[][], { title?: string }] = [[], {}];
  const zE = (...call: unknown[]) => calls.push(call);
  // oxlint-disable-next-line no-new-func, typescript/no-implied-eval
  new Function('window', 'document', 'zE', script)({ zE }, document, zE);
  return { html, calls, title: document.title };
};

const readOnlyField = (value: string) => ({ value, readOnly: true });

test.each([
  ['Ann', undefined],
  // Characters that could end the string or the script, patterns of `replace`, and placeholders of the template.
  [`O'Neil \\ "x"\n</script><!-- \u2028 $' $& {{USER_EMAIL}} {{ZENDESK_KEY}}`, '+353850000000'],
])('passes the user name %j unchanged', (userName, userPhone) => {
  // A blank token counts as none.
  const { calls, title } = run({ userName, userPhone, jwtToken: ' \n ' });
  const fields = {
    name: readOnlyField(userName),
    email: readOnlyField('ann@velkor.test'),
    phone: readOnlyField(userPhone ?? ''),
  };
  expect(calls).toEqual([['webWidget', 'prefill', fields]]);
  expect(title).toBe(`${userName} ann@velkor.test`);
});

test('signs the user in with the unchanged token', () => {
  const { html, calls, title } = run({ jwtToken: " a.b'c " });
  expect(calls).toMatchObject([['webWidget', 'updateSettings', {}]]);
  const [[, , settings] = []] = calls as [string, string, Settings][];
  let token: string | undefined;
  settings?.webWidget.authenticate.chat.jwtFn((given) => (token = given));
  expect([token, title]).toEqual([" a.b'c ", 'Ann ann@velkor.test']);
  // The key `k"1` is part of an address in the HTML, so its quotation mark is escaped.
  expect(html).toContain('?key=k&#34;1"');
});

interface Settings {
  webWidget: { authenticate: { chat: { jwtFn: (callback: (token: string) => void) => void } } };
}

test('signs the last user out before it identifies the next one', () => {
  // `isNew`: another user used the chat last.
  expect(run({ isNew: true }).calls.map(([, call]) => call)).toEqual(['logout', 'prefill']);
});

test('sends no details of a guest, as the widget asks for them', () => {
  expect(run({ userName: '', userEmail: '' }).calls).toEqual([]);
});
