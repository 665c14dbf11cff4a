// An old library, but its SRP variant is the one that the servers implement. `tssrp6a` uses another, and doesn't run in the
// phones' engine.
import type { Ephemeral } from 'secure-remote-password/client';
import { ensureRandomSource } from '@/platform/proof/ensureRandomSource';
import { HMAccountConfig } from './HMAccountConfig';
import type { SessionAnswer } from './SessionStep';

const loadSrp = async () => {
  await ensureRandomSource();
  return await import('secure-remote-password/client');
};

/** The SRP key pair of a session. The secret half stays on the device. */
export const generateEphemeral = async (): Promise<Ephemeral> => (await loadSrp()).generateEphemeral();

/** Bytes that a 4096-bit RSA key can encrypt: 512 without the padding of 11. */
const maxChunkLength = 501;

const encrypt = async (text: string, publicKey: string): Promise<string> => {
  await ensureRandomSource();
  const { pki, util } = await import('node-forge');
  const key = pki.publicKeyFromPem(publicKey);
  const chunks = text.match(new RegExp(`.{1,${maxChunkLength}}`, 'g')) ?? [];
  return chunks.map((chunk) => util.encode64(key.encrypt(chunk, 'RSAES-PKCS1-V1_5'))).join('|||');
};

const textOf = (value: unknown) => (value === undefined || value === null ? '' : String(value));

/**
 * Replaces the password of an answer by an SRP proof, or by a verifier for new passwords. The service never sees the password.
 */
export const replacePasswordByProof = async (
  answer: SessionAnswer,
  requiredCredentials: string[],
  sessionData: Record<string, unknown>,
  clientEphemeral: Ephemeral | undefined,
): Promise<SessionAnswer> => {
  const { password, ...otherFields } = answer;
  if (typeof password !== 'string' || !password) return answer;
  const [salt, userId] = [textOf(sessionData.salt), textOf(sessionData.user_id)];

  // The user enters the current password.
  if (requiredCredentials.includes('verify_password')) {
    // Names of the SRP protocol: B is the server's public value, M the proof that the client knows the password.
    const serverPublic = textOf(sessionData.srp_B);
    if (!clientEphemeral || !serverPublic) throw new Error('The password can not be proved in this session');
    const srp = await loadSrp();
    const privateKey = srp.derivePrivateKey(salt, userId, password);
    const session = srp.deriveSession(clientEphemeral.secret, serverPublic, salt, userId, privateKey);
    return { ...otherFields, client_M: session.proof };
  }

  // The user sets a new password.
  if (requiredCredentials.includes('password_secret')) {
    const srp = await loadSrp();
    const verifier = srp.deriveVerifier(srp.derivePrivateKey(salt, userId, password));
    // The service can send its own public key with a version.
    const key = textOf(sessionData.key);
    const password_secret = await encrypt(verifier, key || HMAccountConfig.RSAPublicKey);
    return { ...otherFields, password_secret, ...(key && { key_ver: sessionData.key_ver }) };
  }
  // The service requires no password in this step.
  return otherFields;
};
