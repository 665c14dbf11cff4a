/** A random id of 32 hexadecimal digits. Not secure: don't use it for secrets. */
export const random32String = (): string =>
  Array.from({ length: 32 }, () => Math.floor(Math.random() * 16).toString(16)).join('');
