/** Names of fields with secrets. */
const secretNames = [
  String.raw`authorization|\w*signature|\w*token|\w*secret|(?:secret|private)_?key`,
  String.raw`\w*passwords?|passcode|\w*otp(?:_key)?|mnemonic`,
  // Values of the sign-in with a password.
  String.raw`\w*verifier|srp_\w+|client_M`,
  // Access token of streams.
  'tk',
  // Codes such as "sms_code".
  String.raw`(?:email|sms|voice|google|verify|verification|auth|security|one_?time|redeem)_?code`,
  // Payment cards: number, security code, expiry date and PIN.
  String.raw`card_?(?:no|num|number)|pan|cv[cv]2?|exp(?:iry|iration)?(?:_?(?:date|month|year))?|\w*pin(?:_?code)?`,
].join('|');

// The end of a text (`$`) also ends a value, as logged texts can be truncated.
/** The value in `"token":"abc"`. */
const quotedValue = String.raw`"(?:[^"\\]|\\.)*(?:"|$)`;
/** The value in `\"token\":\"abc\"`: JSON within JSON. It ends at a quote with as many backslashes as the first one. */
const escapedValue = String.raw`(?<escape>\\+)".*?(?:(?<!\\)\k<escape>"|$)`;
/** The value in `token=abc` or `"pin":1234`. Skips objects, whose fields are masked by their own names. */
const plainValue = String.raw`(?!\{\\*")[^\s&,;}"\\]+`;
/** A name, `:` or `=`, and a value. In URLs, `%22` is a quote, and `%3A` and `%3D` are `:` and `=`. */
const namedSecret = new RegExp(
  String.raw`(\b(?:${secretNames})\b\\*(?:"|%22)?\s*(?:[:=]|%3[AD])\s*)(?:${quotedValue}|${escapedValue}|${plainValue})`,
  'gi',
);
const bearer = /\bBearer\s+[^\s"',}]+/gi;

/** Replaces secrets in a text, so that it can be logged or reported. */
export const maskSecrets = (text: string): string =>
  text.replace(bearer, 'Bearer ***').replace(namedSecret, '$1***');

const secretName = new RegExp(`^(?:${secretNames})$`, 'i');

/** Same as `maskSecrets` for a member of a record, for use in `JSON.stringify`. */
export const maskMember = (name: string, value: unknown): unknown => {
  if (secretName.test(name)) return '***';
  return typeof value === 'string' ? maskSecrets(value) : value;
};
