/** Phones send pictures as large as they make them. */
export const pictureLimit = 16 * 1024 * 1024;

export interface Picture {
  type: string;
  bytes: Buffer;
}

/** By its first bytes: what a sender says of a picture proves nothing. */
const typeOf = (bytes: Buffer) => {
  if (bytes.subarray(0, 3).toString('hex') === 'ffd8ff') return 'image/jpeg';
  return bytes.subarray(1, 4).toString() === 'PNG' ? 'image/png' : undefined;
};

/** A picture that was sent in Base64; nothing where it is none. */
export const readPicture = (text: unknown): Picture | undefined => {
  const bytes = Buffer.from(typeof text === 'string' ? text : '', 'base64');
  const type = typeOf(bytes);
  return type ? { type, bytes } : undefined;
};
