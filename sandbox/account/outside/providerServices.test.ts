/*
 * Runs the script of the redirect page with a fake opener and location, so that the target origin
 * of its message can be checked without a browser.
 */
import { expect, onTestFinished, test, vi } from 'vitest';
import { startSandbox } from '../../startSandbox';

// "/" is the origin of the page itself.
test.each([
  ['http://localhost:8080', 'http://localhost:8080'],
  [undefined, '/'],
])('with the app at %s, the credential of a provider is only sent to %s', async (appOrigin, target) => {
  const sandbox = await startSandbox({ appOrigin });
  onTestFinished(sandbox.close);
  const page = await (await fetch(`${sandbox.origin}/shortLinkHost/sl/download?code=secret`)).text();
  // The dot matches no line breaks, so the script must stay on one line. Otherwise `script` is
  // empty and no message is sent.
  const [, script = ''] = /<script>(.*)<\/script>/.exec(page) ?? [];
  const opener = { postMessage: vi.fn() };
  // oxlint-disable-next-line typescript/no-implied-eval -- runs the script of the page
  new Function('opener', 'location', script)(opener, { href: 'address' });
  expect(opener.postMessage).toHaveBeenCalledExactlyOnceWith('address', target);
});
