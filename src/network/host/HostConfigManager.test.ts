import { cbc } from '@noble/ciphers/aes.js';
import { utf8ToBytes } from '@noble/ciphers/utils.js';
import fastify from 'fastify';
import { afterAll, beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { Constants } from '@/platform/build/constants';
import { keyValueStore } from '@/platform/store/keyValueStore';
import { builtInHosts } from './builtInHosts';
import { HostConfigManager } from './HostConfigManager';
import { resolveHosts } from './resolveHosts';

const device = vi.hoisted(() => ({ isOwnDevice: true }));
vi.mock('@/platform/device/isOwnDevice', () => ({
  get isOwnDevice() {
    return device.isOwnDevice;
  },
}));

/** Key of the encrypted list of backup hosts. */
const nonce = 'abcdefghijklmnopqrstuvwxyz012345';
const encipher = (text: string) =>
  btoa(
    String.fromCharCode(
      ...cbc(utf8ToBytes(nonce), utf8ToBytes(nonce.slice(0, 16))).encrypt(utf8ToBytes(text)),
    ),
  );

/** A server for configuration files. Tests set `file`. */
const server = fastify({ forceCloseConnections: true });
let origin = '';
let file: unknown;
beforeAll(async () => {
  server.get('/*', () => file);
  origin = await server.listen({ host: '127.0.0.1', port: 0 });
});
afterAll(() => server.close());

beforeEach(() => {
  vi.stubEnv('EXPO_PUBLIC_SERVER_ORIGIN', origin);
  vi.stubEnv('EXPO_PUBLIC_SERVER_DOMAINS', 'wallet.new wallet.backup');
  setDependenciesForTests(origin);
  keyValueStore.remove('host_config');
});

/** A file with another host for the wallet. The built-in table has version 1. */
const wallet = (version: number, address = 'https://wallet.new') => ({
  version,
  walletApiHost: { en: address },
});
/** Stores a table as an earlier run of this build would. */
const storeTable = (table: unknown) => {
  keyValueStore.set('host_config', JSON.stringify(table));
  keyValueStore.set('host_config_build', Constants.version);
};
/** Without a manager, returns the host after a restart of the app. */
const walletHost = (manager = new HostConfigManager(nonce)) => manager.config.walletApiHost;

test('applies a newer file from the server, also after a restart', async () => {
  file = wallet(2);
  const manager = new HostConfigManager(nonce);
  expect(walletHost(manager)).toBe(`${origin}/walletApiHost`);
  manager.initHostConfigFromServer();
  await vi.waitFor(() => expect(walletHost(manager)).toBe('https://wallet.new'));
  expect(walletHost()).toBe('https://wallet.new');
  expect(manager.config.accountHost).toBe(`${origin}/accountHost`);
});

test.each([
  ['is older', wallet(0)],
  ['contains an invalid URL', wallet(9, 'wallet')],
  ['names a host outside the domains of the exchange', wallet(9, 'https://notwallet.new')],
  ['hides such a host behind a known one', wallet(9, 'https://wallet.new@thief.test')],
  ['contains a script', wallet(9, 'javascript:alert(1)')],
  ['lacks the default language', { version: 9, walletApiHost: { fr: 'https://wallet.new' } }],
  ['has a version too high to be replaced', wallet(1.7e308)],
  ['has no version', { walletApiHost: { en: 'https://wallet.new' } }],
  ['is not a table', '<html>'],
])('ignores a file that %s', async (_, response) => {
  file = response;
  const manager = new HostConfigManager(nonce);
  manager.initHostConfigFromServer();
  await new Promise((resolve) => setTimeout(resolve, 40));
  expect(walletHost(manager)).toBe(`${origin}/walletApiHost`);
  expect(walletHost()).toBe(`${origin}/walletApiHost`);
});

test('tries one backup host after the other, at most every five minutes', async () => {
  const dead = 'http://127.0.0.1:9';
  const stored = { ...wallet(1, `${origin}/stored`), backupConfigHost: encipher(`${dead}||${origin}`) };
  storeTable(stored);
  file = wallet(3, 'https://wallet.backup');
  const manager = new HostConfigManager(nonce);
  await vi.waitFor(() => expect(manager.backups).toEqual([dead, origin]));
  const ask = vi.spyOn(manager, 'requestBackupConfig');
  // Loads the table from a backup host. The second call comes too early.
  manager.loadHostConfigFromServer();
  manager.loadHostConfigFromServer();
  await vi.waitFor(() => expect(walletHost(manager)).toBe('https://wallet.backup'));
  // The indexes of the backup hosts.
  expect(ask.mock.calls).toEqual([[0], [1]]);
});

test('after an update, the hosts of the build replace stored ones, except for backup hosts', async () => {
  const version = vi.spyOn(Constants, 'version', 'get').mockReturnValue('5');
  // Its version is higher than that of the built-in table, but it was stored by build 5.
  storeTable({ ...wallet(1e9), backupConfigHost: encipher(origin) });
  expect(walletHost()).toBe('https://wallet.new');
  version.mockReturnValue('6');
  const manager = new HostConfigManager(nonce);
  expect(walletHost(manager)).toBe(`${origin}/walletApiHost`);
  await vi.waitFor(() => expect(manager.backups).toEqual([origin]));
});

// The current file has version 4. Older ones are accepted from backup hosts, as the current hosts may be blocked.
test.each([
  ['older than the current one', 3, 'https://wallet.backup'],
  ['older than the build', 0, 'https://wallet.new'],
])('after a file of a backup host that is %s (version %i), uses %s', async (_, version, found) => {
  const stored = { ...wallet(4), backupConfigHost: encipher(origin) };
  storeTable(stored);
  file = wallet(version, 'https://wallet.backup');
  const manager = new HostConfigManager(nonce);
  await vi.waitFor(() => expect(manager.backups).toEqual([origin]));
  manager.loadHostConfigFromServer();
  await new Promise((resolve) => setTimeout(resolve, 100));
  expect(walletHost(manager)).toBe(found);
});

// The web site has no Korean pages, even if a file contains an address for them.
test('uses the host of the app’s language, if there is one', () => {
  const languages = { en: 'https://www.test', fr: 'https://www.test/fr', ko: 'https://www.test/ko' };
  const table = { ...builtInHosts(origin), webHost: languages };
  const webHosts = ['fr', 'ko', 'de'].map((locale) => resolveHosts(table, locale, {}).webHost);
  expect(webHosts).toEqual(['https://www.test/fr', 'https://www.test', 'https://www.test']);
});

test('browsers neither read nor store a table, as others may have changed it', async () => {
  device.isOwnDevice = false;
  storeTable(wallet(9));
  const manager = new HostConfigManager(nonce);
  expect(walletHost(manager)).toBe(`${origin}/walletApiHost`);
  keyValueStore.remove('host_config');
  file = wallet(9, 'https://api.wallet.new');
  manager.initHostConfigFromServer();
  await vi.waitFor(() => expect(walletHost(manager)).toBe('https://api.wallet.new'));
  expect(keyValueStore.get('host_config')).toBeUndefined();
  device.isOwnDevice = true;
});

test('beta builds ignore stored hosts', () => {
  vi.stubEnv('EXPO_PUBLIC_BETA_SERVER_ORIGIN', 'https://beta.test');
  vi.spyOn(Constants, 'useBetaApi', 'get').mockReturnValue(true);
  storeTable(wallet(9));
  expect(walletHost()).toBe('https://beta.test/walletApiHost');
});

test('ignores an invalid stored table', () => {
  keyValueStore.set('host_config', '{"version":');
  expect(walletHost()).toBe(`${origin}/walletApiHost`);
});
