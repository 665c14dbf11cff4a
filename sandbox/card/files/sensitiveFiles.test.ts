/*
 * Takes one document through a whole transfer cycle against the simulated card services: request
 * an upload, send the encrypted bytes, attach the file to a payment, download it and decrypt it.
 * The steps share one world and build on each other, so their order matters: the file key exists
 * before any bytes do, and each address comes from an earlier response. The clock stands still
 * until the last step, so no address expires before then.
 */
import { createCipheriv, createDecipheriv, generateKeyPairSync } from 'node:crypto';
import forge from 'node-forge';
import { expect, test } from 'vitest';
import { friendId } from '../../account/accounts';
import { demoAccount } from '../../core/demoAccount';
import { type JsonObject, jsonObjectsIn } from '../../market/wire';
import { openCards } from '../forTests';
import { storeFile } from './sensitiveFiles';

/** In hours, the unit of `passHours`. */
const minute = 1 / 60;

test('transfers a document encrypted, through single-use addresses and only for its owner', async () => {
  const setup = await openCards();
  const { app, ask, passHours } = setup;
  const { tradingToken, swapToken, traderToken, awsToken } = demoAccount;
  const send = async (path: string, payload: object) => {
    // The server identifies the tokens by their position: access, spot, swap and trader.
    const authorization = `Bearer ${[awsToken, tradingToken, swapToken, traderToken].join('|')}`;
    const url = `/balanceApiHostV2/sensitive_file/${path}`;
    const response = await app.inject({ method: 'POST', url, headers: { authorization }, payload });
    return response.json<{ message: string; data: JsonObject }>();
  };
  // The server creates an AES key for each transfer, and sends it encrypted with the client's RSA key. Files start with their IV.
  const { publicKey, privateKey } = generateKeyPairSync('rsa', { modulusLength: 1024 });
  const public_key = publicKey.export({ type: 'pkcs1', format: 'der' }).toString('base64');
  const decryptionKey = forge.pki.privateKeyFromPem(
    privateKey.export({ type: 'pkcs1', format: 'pem' }).toString(),
  );
  // The decrypted key arrives as a string with one character per byte. Decoding it as 'binary'
  // restores the 32 bytes, while UTF-8 would turn each byte above 127 into two and give a key of
  // the wrong length.
  const decryptKey = (key: unknown) =>
    Buffer.from(decryptionKey.decrypt(forge.util.decode64(String(key)), 'RSAES-PKCS1-V1_5'), 'binary');
  const content = Buffer.from('a receipt of harbour books');
  const iv = Buffer.alloc(16, 7);
  const pathOf = (url: unknown) => new URL(String(url)).pathname;

  // `content_length` counts the 26 plain bytes without the IV, so the server expects an upload of
  // 16 + 26 = 42 bytes.
  const details = { public_key, content_type: 'image/png', content_length: content.length };
  const { data: upload } = await send('pre_upload/', details);
  const { file_key } = upload;
  const askForFile = (key = file_key) => send('url/', { file_key: key, public_key });
  // The key is already registered, but a file without bytes counts as missing.
  expect((await askForFile()).message).toContain('no such file');

  const cipher = createCipheriv('aes-256-cfb', decryptKey(upload.key), iv);
  const encryptedFile = Buffer.concat([iv, cipher.update(content), cipher.final()]);
  // Sends no authorization, because the id in the path is the permit. The wrong size leaves that
  // permit valid, and the successful upload deletes it.
  const uploadFile = async (payload: Buffer) =>
    (await app.inject({ method: 'PUT', url: pathOf(upload.upload_url), payload })).statusCode;
  // An incomplete file, the whole file, and a second upload to the same address.
  expect([
    await uploadFile(encryptedFile.subarray(1)),
    await uploadFile(encryptedFile),
    await uploadFile(encryptedFile),
  ]).toEqual([400, 200, 403]);

  // This file is complete, so only its different owner can cause the refusals below.
  const friendsFileKey = storeFile(setup.world, friendId, content);
  expect((await askForFile(friendsFileKey)).message).toContain('no such file');
  // The demo user has made payments before.
  const [payment] = jsonObjectsIn((await ask('card/transactions?tx_type=PAYMENT&status=SUCCESS')).records);
  const attach = (key: unknown) =>
    ask('v1/transaction/reim_voucher/save', {
      tx_id: payment?.tx_id,
      op_type: 'ALL_SAVE',
      reimb_voucher_remark: '',
      reimb_voucher_file: [{ file_key: key, file_name: 'receipt.png' }],
    });
  await expect(attach(friendsFileKey)).rejects.toThrow('not your files');
  await attach(file_key);
  // Each download has its own AES key, so the upload's key can't decrypt it.
  const { key, download_url } = (await askForFile()).data;
  const downloaded = await app.inject(pathOf(download_url));
  const decipher = createDecipheriv('aes-256-cfb', decryptKey(key), downloaded.rawPayload.subarray(0, 16));
  // CFB works without padding, so `update` already returns all the bytes.
  expect(decipher.update(downloaded.rawPayload.subarray(16)).toString()).toBe(content.toString());
  expect((await app.inject(pathOf(download_url))).statusCode).toBe(403);
  // This address stays unused, so the refusal below comes from its age alone.
  const expiredPath = pathOf((await askForFile()).data.download_url);
  // The address expires after five minutes.
  passHours(6 * minute);
  expect((await app.inject(expiredPath)).statusCode).toBe(403);
});
