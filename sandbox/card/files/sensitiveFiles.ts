// Simulates the server's storage of encrypted documents.

import {
  constants,
  createCipheriv,
  createDecipheriv,
  createPublicKey,
  type KeyObject,
  publicEncrypt,
  randomBytes,
} from 'node:crypto';
import { RejectedRequestError } from '../../account/RejectedRequestError';
import { oncePerWorld } from '../../core/oncePerWorld';
import { maxImageSize } from '../../core/readPicture';
import type { World } from '../../core/service';
import { minute } from '../../core/spans';
import type { JsonObject } from '../../market/wire';

interface FileRequest {
  world: World;
  /** Base URL of all services. */
  origin: string;
  userId: string;
  body: JsonObject;
}

/** A private file, such as the receipt of a card payment. It is encrypted during transfers. */
interface SensitiveFile {
  userId: string;
  /** Id of the file. The keys that encrypt its transfers are in `TransferPermit`. */
  fileKey: string;
  size: number;
  /** Missing until the upload is complete. */
  bytes?: Buffer;
}

/** Allows one transfer of a file within minutes. Its id is part of the URL and replaces the sign-in. */
interface TransferPermit {
  file: SensitiveFile;
  direction: 'up' | 'down';
  aesKey: Buffer;
  endsAt: number;
}

const permitLifetime = 5 * minute;
const cipher = 'aes-256-cfb';
const ivSize = 16;
/** Maximum upload size, including the initialization vector. */
export const uploadLimit = maxImageSize + ivSize;

const filesIn = oncePerWorld(() => ({
  files: new Map<string, SensitiveFile>(),
  permits: new Map<string, TransferPermit>(),
}));

const readPublicKey = (text: unknown): KeyObject => {
  try {
    return createPublicKey({ key: Buffer.from(String(text), 'base64'), format: 'der', type: 'pkcs1' });
  } catch {
    throw new RejectedRequestError(-1, 'this is no public key');
  }
};

/** Creates a transfer URL, and a `key` that encrypts the transfer. The key itself is encrypted with the user's public key. */
const createPermit = (
  { world, origin, body }: FileRequest,
  file: SensitiveFile,
  direction: TransferPermit['direction'],
): { key: string; url: string } => {
  const aesKey = randomBytes(32);
  const padding = constants.RSA_PKCS1_PADDING;
  const key = publicEncrypt({ key: readPublicKey(body.public_key), padding }, aesKey).toString('base64');
  const id = randomBytes(24).toString('hex');
  const endsAt = world.clock.now() + permitLifetime;
  filesIn(world).permits.set(id, { file, direction, aesKey, endsAt });
  return { key, url: `${origin}/balanceApiHostV2/sensitive_file/content/${id}` };
};

const createFileKey = () => `sensitive/${randomBytes(12).toString('hex')}`;

/** Stores a file directly, for demo data. */
export const storeFile = (world: World, userId: string, bytes: Buffer): string => {
  const fileKey = createFileKey();
  filesIn(world).files.set(fileKey, { userId, fileKey, size: bytes.length, bytes });
  return fileKey;
};

export const startUpload = (context: FileRequest) => {
  const { world, userId, body } = context;
  const size = Number(body.content_length);
  if (!(size > 0 && size <= maxImageSize)) throw new RejectedRequestError(-1, 'files have up to 16 MB');
  const file = { userId, fileKey: createFileKey(), size };
  const { key, url } = createPermit(context, file, 'up');
  filesIn(world).files.set(file.fileKey, file);
  return { file_key: file.fileKey, key, upload_url: url };
};

const storedFile = (world: World, userId: string, fileKey: unknown) => {
  const file = filesIn(world).files.get(String(fileKey));
  return file?.userId === userId && file.bytes ? file : undefined;
};

/** Whether the user has uploaded the whole file. */
export const hasFile = (world: World, userId: string, fileKey: unknown) =>
  storedFile(world, userId, fileKey) !== undefined;

export const startDownload = (context: FileRequest) => {
  const { world, userId, body } = context;
  const file = storedFile(world, userId, body.file_key);
  if (!file) throw new RejectedRequestError(-1, 'there is no such file');
  const { key, url } = createPermit(context, file, 'down');
  return { key, download_url: url };
};

const permitFor = (world: World, id: string, direction: TransferPermit['direction']) => {
  const permit = filesIn(world).permits.get(id);
  return permit?.direction === direction && permit.endsAt > world.clock.now() ? permit : undefined;
};

/** Stores an upload, which starts with its 16-byte initialization vector. Incomplete uploads can be repeated. */
export const receiveFile = (world: World, id: string, content: Buffer): 'stored' | 'gone' | 'wrong size' => {
  const permit = permitFor(world, id, 'up');
  if (!permit) return 'gone';
  const { file, aesKey } = permit;
  if (content.length !== ivSize + file.size) return 'wrong size';
  const decipher = createDecipheriv(cipher, aesKey, content.subarray(0, ivSize));
  file.bytes = Buffer.concat([decipher.update(content.subarray(ivSize)), decipher.final()]);
  filesIn(world).permits.delete(id);
  return 'stored';
};

export const sendFile = (world: World, id: string): Buffer | undefined => {
  const permit = permitFor(world, id, 'down');
  if (!permit?.file.bytes) return undefined;
  filesIn(world).permits.delete(id);
  const iv = randomBytes(ivSize);
  const encryption = createCipheriv(cipher, permit.aesKey, iv);
  return Buffer.concat([iv, encryption.update(permit.file.bytes), encryption.final()]);
};
