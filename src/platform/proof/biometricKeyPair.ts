/** What stands before an Ed25519 key to say what it is. */
const header = '302a300506032b6570032100';

const load = async (seed: string) => {
  const { pki, util } = await import('node-forge');
  return { ed25519: pki.ed25519, util, seed: util.binary.raw.decode(util.decode64(seed)) };
};

/** The public key that belongs to 32 secret bytes, written in Base64 like the secret. */
export const publicKeyOf = async (secret: string): Promise<string> => {
  const { ed25519, util, seed } = await load(secret);
  const { publicKey } = ed25519.generateKeyPair({ seed });
  return util.encode64(util.hexToBytes(header) + util.binary.raw.encode(publicKey));
};

export const signWith = async (secret: string, text: string): Promise<string> => {
  const { ed25519, util, seed } = await load(secret);
  const { privateKey } = ed25519.generateKeyPair({ seed });
  return util.encode64(util.binary.raw.encode(ed25519.sign({ message: text, encoding: 'utf8', privateKey })));
};
