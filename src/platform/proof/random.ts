/** 32 random letters of hexadecimal digits, to name a transfer. It is no secret. */
export const random32String = (): string =>
  Array.from({ length: 32 }, () => Math.floor(Math.random() * 16).toString(16)).join('');
