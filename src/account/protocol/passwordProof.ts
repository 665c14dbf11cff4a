// From 2018, and it stays: its proof is the one that the servers know. `tssrp6a` makes another, and not in the phones' engine.
import type { Ephemeral } from 'secure-remote-password/client';
import { ensureRandomSource } from '@/platform/proof/ensureRandomSource';
import { HMAccountConfig } from './HMAccountConfig';
import type { SessionAnswer } from './SessionStep';

const loadSrp = async () => {
  await ensureRandomSource();
  return await import('secure-remote-password/client');
};

/** The pair with which a conversation proves that the user knows the password. Its secret half stays here. */
export const generateEphemeral = async (): Promise<Ephemeral> => (await loadSrp()).generateEphemeral();

/** The longest text that a 4096-bit key enciphers at once. */
const pieceLength = 501;

const encipher = async (text: string, publicKey: string): Promise<string> => {
  await ensureRandomSource();
  const { pki, util } = await import('node-forge');
  const key = pki.publicKeyFromPem(publicKey);
  const pieces = text.match(new RegExp(`.{1,${pieceLength}}`, 'g')) ?? [];
  return pieces.map((piece) => util.encode64(key.encrypt(piece, 'RSAES-PKCS1-V1_5'))).join('|||');
};

const textOf = (value: unknown) => (value === undefined || value === null ? '' : String(value));

/**
 * Puts a proof in the place of an answer's password: by it the service knows that the user has the password, or can
 * check it later, without ever seeing it.
 */
export const provePassword = async (
  answer: SessionAnswer,
  required: string[],
  values: Record<string, unknown>,
  clientEphemeral: Ephemeral | undefined,
): Promise<SessionAnswer> => {
  const { password, ...others } = answer;
  if (typeof password !== 'string' || !password) return answer;
  const [salt, userId] = [textOf(values.salt), textOf(values.user_id)];

  if (required.includes('verify_password')) {
    const serverPublic = textOf(values.srp_B);
    if (!clientEphemeral || !serverPublic) throw new Error('The password can not be proved in this session');
    const srp = await loadSrp();
    const privateKey = srp.derivePrivateKey(salt, userId, password);
    const session = srp.deriveSession(clientEphemeral.secret, serverPublic, salt, userId, privateKey);
    return { ...others, client_M: session.proof };
  }

  if (required.includes('password_secret')) {
    const srp = await loadSrp();
    const verifier = srp.deriveVerifier(srp.derivePrivateKey(salt, userId, password));
    const key = textOf(values.key);
    const password_secret = await encipher(verifier, key || HMAccountConfig.RSAPublicKey);
    return { ...others, password_secret, ...(key && { key_ver: values.key_ver }) };
  }
  return others;
};
