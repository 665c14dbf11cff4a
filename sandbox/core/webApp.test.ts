/*
 * Serves a temporary folder with a page and one script through the sandbox, and checks the
 * responses over HTTP. The files are written before the sandbox starts, and all tests share them.
 * Paths of the app lead to the page, the script is returned as itself, and other addresses must
 * not fall back to the page.
 */
import { mkdir, mkdtemp, rm, writeFile } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import path from 'node:path';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { type Sandbox, startSandbox } from '../startSandbox';

const script = 'assets/index-b4b7b964.js';
let webRoot: string;
let sandbox: Sandbox;
beforeAll(async () => {
  webRoot = await mkdtemp(path.join(tmpdir(), 'webApp-'));
  await writeFile(path.join(webRoot, 'index.html'), '<p>app</p>');
  await mkdir(path.join(webRoot, 'assets'));
  await writeFile(path.join(webRoot, script), '0;'.repeat(1000));
  sandbox = await startSandbox({ webRoot });
});
afterAll(async () => {
  // Stops the server before its folder is removed.
  await sandbox.close();
  await rm(webRoot, { recursive: true });
});

const open = (url: string, accept = 'text/html') => fetch(`${sandbox.origin}${url}`, { headers: { accept } });

test('all paths of the app return its page, without caching and protected against embedding', async () => {
  // The second path has no file in the folder, so its page must come from a fallback.
  for (const url of ['/', '/Deposit/BTC?from=home']) {
    const response = await open(url);
    expect(await response.text()).toBe('<p>app</p>');
    expect(response.headers.get('cache-control')).toBe('no-cache');
    expect(response.headers.get('strict-transport-security')).toBe('max-age=31536000');
    expect(response.headers.get('content-security-policy')).toBe("frame-ancestors 'self'; script-src 'self'");
  }
});

test('returns hashed files compressed and cacheable', async () => {
  const { headers } = await open(`/${script}`, '*/*');
  expect(headers.get('content-type')).toMatch(/javascript/);
  // `fetch` requests compression by itself, and keeps this header after decompressing the body.
  expect(headers.get('content-encoding')).toBeTruthy();
  expect(headers.get('cache-control')).toContain('immutable');
});

// Addresses of the sandbox's services and tools, and a script of an older build.
test.each([
  ['/publicApiHost/none', 'text/html'],
  ['/sandbox/none', 'text/html'],
  ['/old-script.js', '*/*'],
])('returns 404 instead of the app for %s', async (url, accept) => {
  // The first two cases accept HTML like a page visit, so that header alone must not select the
  // page.
  expect((await open(url, accept)).status).toBe(404);
});
