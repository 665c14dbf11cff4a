const secretNames = String.raw`authorization|\w*signature|\w*token|\w*secret|(?:secret|private)_?key|\w*passwords?|passcode|\w*otp(?:_key)?|mnemonic|\w*verifier|srp_\w+|client_M|tk|(?:email|sms|voice|google|verify|verification|auth|security|one_?time|redeem)_?code|card_?(?:no|num|number)|pan|cv[cv]2?|exp(?:iry|iration)?(?:_?(?:date|month|year))?|\w*pin(?:_?code)?`;

/**
 * `"accessToken":"abc"`, `token=abc`, also inside a text of JSON or of an address, and where the text has been cut off: the value goes,
 * the name stays.
 */
const secretValue = String.raw`"(?:[^"\\]|\\.)*(?:"|$)|(?<escape>\\+)".*?(?:(?<!\\)\k<escape>"|$)|(?!\{\\*")[^\s&,;}"\\]+`;
const namedSecret = new RegExp(
  String.raw`(\b(?:${secretNames})\b\\*(?:"|%22)?\s*(?:[:=]|%3[AD])\s*)(?:${secretValue})`,
  'gi',
);
const bearer = /\bBearer\s+[^\s"',}]+/gi;

/** A text that may be logged or reported: nobody can sign in, sign or verify with what is left of it. */
export const maskSecrets = (text: string): string =>
  text.replace(bearer, 'Bearer ***').replace(namedSecret, '$1***');

const secretName = new RegExp(`^(?:${secretNames})$`, 'i');

/** The same for one member of a record that is written as JSON, which stays JSON. */
export const maskMember = (name: string, value: unknown): unknown => {
  if (secretName.test(name)) return '***';
  return typeof value === 'string' ? maskSecrets(value) : value;
};
