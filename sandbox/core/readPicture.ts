// Reads the pictures that users upload to the simulated servers.

/** Maximum size in bytes, enough for photos of current phones. */
export const maxImageSize = 16 * 1024 * 1024;

export interface UploadedImage {
  type: string;
  bytes: Buffer;
}

/** Detects the type by the content, because the sender's type may be wrong. */
const typeOf = (bytes: Buffer) => {
  if (bytes.subarray(0, 3).toString('hex') === 'ffd8ff') return 'image/jpeg';
  return bytes.subarray(1, 4).toString() === 'PNG' ? 'image/png' : undefined;
};

/** Decodes a Base64 picture; undefined for other content. */
export const readPicture = (text: unknown): UploadedImage | undefined => {
  const bytes = Buffer.from(typeof text === 'string' ? text : '', 'base64');
  const type = typeOf(bytes);
  return type ? { type, bytes } : undefined;
};
