/**
 * Converts bytes to base64 and back, through strings with one character per byte.
 */
const letterOf = (byte: number) => String.fromCharCode(byte);

export const toBase64 = (bytes: Uint8Array) => btoa(Array.from(bytes, letterOf).join(''));

export const fromBase64 = (text: string) => Uint8Array.from(atob(text), (letter) => letter.charCodeAt(0));
