/*
 * Runs uploads and downloads against a sandbox server, and calls the encryption and the type
 * detection directly. The sandbox and the app's key pair are shared by the tests. The first test
 * watches the real `fetch`, while the second replaces it with one that never answers; the tests
 * after it need no network.
 */
import { randomBytes } from 'node:crypto';
import { firstValueFrom } from 'rxjs';
import { afterAll, beforeAll, expect, test, vi } from 'vitest';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { signedIn } from '../../../sandbox/core/signedIn';
import { type Sandbox, startSandbox } from '../../../sandbox/startSandbox';
import { detectFileTypeFromBuffer } from './detectFileTypeFromBuffer';
import { downloadEncryptFile } from './downloadEncryptFile';
import { decryptFile, encryptFile } from './encryptedBytes';
import { uploadEncryptFile } from './uploadEncryptFile';

let sandbox: Sandbox;
beforeAll(async () => {
  sandbox = await startSandbox();
  setDependenciesForTests(sandbox.origin, signedIn);
});
afterAll(() => sandbox.close());

/**
 * With `data` set, the upload doesn't read the empty `path`.
 */
const pictureOf = (photo: Buffer) => ({
  path: '',
  filename: 'receipt.jpg',
  size: photo.length,
  data: photo.toString('base64'),
});
const upload = async (photo: Buffer) => (await firstValueFrom(uploadEncryptFile(pictureOf(photo)))).file_key;

test('encrypts pictures for the upload, and restores them after the download', async () => {
  const fetchMock = vi.spyOn(globalThis, 'fetch');
  // The length is not a multiple of the cipher's block size.
  const photo = Buffer.concat([Buffer.from('FFD8FFE0', 'hex'), randomBytes(1001)]);
  // Both uploads start before a key pair is ready, so the second has to wait for the pair of the
  // first. The keys keep this order, whichever upload ends first.
  const keys = await Promise.all([upload(photo), upload(Buffer.from('%PDF'))]);
  const requests = fetchMock.mock.calls.map(([, init]) => init);
  // Only the encrypted files are sent as bytes; requests with other bodies are dropped.
  const bodies = requests.flatMap((init) =>
    init?.body instanceof Uint8Array ? [Buffer.from(init.body)] : [],
  );
  // An initialization vector of 16 bytes, and the file: 4 + 1001 bytes, or 4.
  expect(bodies.map(({ length }) => length).toSorted((a, b) => b - a)).toEqual([1021, 20]);
  // These 8 bytes, FFD8FFE0 and four random ones, would show up in a body that was sent
  // unencrypted.
  expect(bodies.some((body) => body.includes(photo.subarray(0, 8)))).toBe(false);
  expect(await Promise.all(keys.map((key) => downloadEncryptFile(key, 30_000)))).toEqual([
    { base64: photo.toString('base64'), detectedMimeType: 'image/jpeg' },
    { base64: Buffer.from('%PDF').toString('base64'), detectedMimeType: 'application/pdf' },
  ]);
  // Parallel uploads share one key pair.
  const publicKeys = requests.flatMap((init) => /"public_key":"[^"]+"/.exec(String(init?.body)) ?? []);
  // Also fails if no request contained a public key, as the set would then be empty.
  expect(new Set(publicKeys).size).toBe(1);
});

test("rejects at once if a file can't be opened, and after the timeout if it never arrives", async () => {
  // The long timeout ensures that the rejection comes from the failed request, not from the timer.
  await expect(downloadEncryptFile('unknown', 30_000)).rejects.toMatchObject({ code: -1 });
  // Must come before `fetch` is replaced, as the upload needs real answers.
  const key = await upload(randomBytes(5));
  vi.spyOn(globalThis, 'fetch').mockReturnValue(new Promise(() => {}));
  await expect(downloadEncryptFile(key, 20)).rejects.toThrow('"type":"download-timeout"');
});

test('accepts an empty file, but rejects an incomplete initialization vector', () => {
  const [key, iv] = [randomBytes(32), randomBytes(16)];
  const empty = encryptFile(new Uint8Array(), key, iv);
  // The encrypted file is just the 16 bytes of the vector, which is the shortest input that
  // `decryptFile` accepts.
  expect(decryptFile(empty, key)).toHaveLength(0);
  // Leaves 15 bytes.
  expect(() => decryptFile(empty.subarray(1), key)).toThrow('cut off');
});

test.each([
  ['89504E470D0A1A0A', 'image/png'],
  // Incomplete: a JPEG file starts with FFD8FF.
  ['FFD8', 'application/octet-stream'],
  ['', 'application/octet-stream'],
  ['504B0304', 'application/zip'],
  // Most Word files start with 504B0304, and are detected as ZIP files.
  ['504B3400', 'application/vnd.openxmlformats-officedocument.wordprocessingml.document'],
  ['0000001866747970', 'video/mp4'],
])('a file that starts with "%s" has the type %s', (start, type) => {
  expect(detectFileTypeFromBuffer(Buffer.from(start, 'hex'))).toBe(type);
});
