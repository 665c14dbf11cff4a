/** Prefix of an Ed25519 public key in the SPKI format. */
const header = '302a300506032b6570032100';

const load = async (seed: string) => {
  const { pki, util } = await import('node-forge');
  return { ed25519: pki.ed25519, util, seed: util.binary.raw.decode(util.decode64(seed)) };
};

/** Derives the public key from a 32-byte secret. Both are Base64. */
export const publicKeyOf = async (secret: string): Promise<string> => {
  const { ed25519, util, seed } = await load(secret);
  const { publicKey } = ed25519.generateKeyPair({ seed });
  return util.encode64(util.hexToBytes(header) + util.binary.raw.encode(publicKey));
};

/** Returns the signature of a text in Base64. `secret` is the one of `publicKeyOf`. */
export const signWith = async (secret: string, text: string): Promise<string> => {
  const { ed25519, util, seed } = await load(secret);
  const { privateKey } = ed25519.generateKeyPair({ seed });
  return util.encode64(util.binary.raw.encode(ed25519.sign({ message: text, encoding: 'utf8', privateKey })));
};
