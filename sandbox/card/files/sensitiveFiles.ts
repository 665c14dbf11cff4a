import {
  constants,
  createCipheriv,
  createDecipheriv,
  createPublicKey,
  type KeyObject,
  publicEncrypt,
  randomBytes,
} from 'node:crypto';
import { Refusal } from '../../account/Refusal';
import type { World } from '../../core/service';
import { minute } from '../../core/spans';
import type { Item } from '../../market/wire';
import { oncePerWorld } from '../../user/oncePerWorld';
import { pictureLimit } from '../../user/readPicture';

interface Asked {
  world: World;
  /** The address of all services. */
  origin: string;
  userId: string;
  body: Item;
}

interface SensitiveFile {
  userId: string;
  fileKey: string;
  size: number;
  /** Nothing until the upload has succeeded. */
  bytes?: Buffer;
}

/** Lets whoever has its id carry one file over, once and for minutes. */
interface Passage {
  file: SensitiveFile;
  direction: 'up' | 'down';
  aesKey: Buffer;
  endsAt: number;
}

const passageTime = 5 * minute;
const cipher = 'aes-256-cfb';
const ivSize = 16;
/** What the encryption adds to a file. */
export const uploadLimit = pictureLimit + ivSize;

const filesIn = oncePerWorld(() => ({
  files: new Map<string, SensitiveFile>(),
  passages: new Map<string, Passage>(),
}));

const readPublicKey = (text: unknown): KeyObject => {
  try {
    return createPublicKey({ key: Buffer.from(String(text), 'base64'), format: 'der', type: 'pkcs1' });
  } catch {
    throw new Refusal(-1, 'this is no public key');
  }
};

/** Opens a way for a file, and locks its key so that the owner of the public key alone can use it. */
const openPassage = (
  { world, origin, body }: Asked,
  file: SensitiveFile,
  direction: Passage['direction'],
): { key: string; url: string } => {
  const aesKey = randomBytes(32);
  const padding = constants.RSA_PKCS1_PADDING;
  const key = publicEncrypt({ key: readPublicKey(body.public_key), padding }, aesKey).toString('base64');
  const id = randomBytes(24).toString('hex');
  const endsAt = world.clock.now() + passageTime;
  filesIn(world).passages.set(id, { file, direction, aesKey, endsAt });
  return { key, url: `${origin}/balanceApiHostV2/sensitive_file/content/${id}` };
};

const createKey = () => `sensitive/${randomBytes(12).toString('hex')}`;

/** Keeps a file that a user has had for long. */
export const keepFile = (world: World, userId: string, bytes: Buffer): string => {
  const fileKey = createKey();
  filesIn(world).files.set(fileKey, { userId, fileKey, size: bytes.length, bytes });
  return fileKey;
};

export const startUpload = (asked: Asked) => {
  const { world, userId, body } = asked;
  const size = Number(body.content_length);
  if (!(size > 0 && size <= pictureLimit)) throw new Refusal(-1, 'files have up to 16 MB');
  const file = { userId, fileKey: createKey(), size };
  const { key, url } = openPassage(asked, file, 'up');
  filesIn(world).files.set(file.fileKey, file);
  return { file_key: file.fileKey, key, upload_url: url };
};

const storedFile = (world: World, userId: string, fileKey: unknown) => {
  const file = filesIn(world).files.get(String(fileKey));
  return file?.userId === userId && file.bytes ? file : undefined;
};

/** Whether a user has uploaded a file, to its end. */
export const hasFile = (world: World, userId: string, fileKey: unknown) =>
  storedFile(world, userId, fileKey) !== undefined;

export const startDownload = (asked: Asked) => {
  const { world, userId, body } = asked;
  const file = storedFile(world, userId, body.file_key);
  if (!file) throw new Refusal(-1, 'there is no such file');
  const { key, url } = openPassage(asked, file, 'down');
  return { key, download_url: url };
};

const passageFor = (world: World, id: string, direction: Passage['direction']) => {
  const passage = filesIn(world).passages.get(id);
  return passage?.direction === direction && passage.endsAt > world.clock.now() ? passage : undefined;
};

/** Takes a file as it travels: 16 random bytes first. What came in part can be sent again. */
export const receiveFile = (world: World, id: string, sent: Buffer): 'stored' | 'gone' | 'wrong size' => {
  const passage = passageFor(world, id, 'up');
  if (!passage) return 'gone';
  const { file, aesKey } = passage;
  if (sent.length !== ivSize + file.size) return 'wrong size';
  const decipher = createDecipheriv(cipher, aesKey, sent.subarray(0, ivSize));
  file.bytes = Buffer.concat([decipher.update(sent.subarray(ivSize)), decipher.final()]);
  filesIn(world).passages.delete(id);
  return 'stored';
};

export const sendFile = (world: World, id: string): Buffer | undefined => {
  const passage = passageFor(world, id, 'down');
  if (!passage?.file.bytes) return undefined;
  filesIn(world).passages.delete(id);
  const iv = randomBytes(ivSize);
  const encryption = createCipheriv(cipher, passage.aesKey, iv);
  return Buffer.concat([iv, encryption.update(passage.file.bytes), encryption.final()]);
};
