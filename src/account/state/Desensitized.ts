const mask = '****';

/** Masks addresses and numbers, so that only their owner recognises them. */
export const Desensitized = {
  /** Shows the start of the name and the domain, such as "ali****@example.com". Hides at least one character. */
  desensitizedEmail: (email?: string | null): string => {
    if (!email) return '';
    const atIndex = email.indexOf('@');
    const name = atIndex < 0 ? email : email.slice(0, atIndex);
    const domain = atIndex < 0 ? '' : email.slice(atIndex);
    return name.slice(0, Math.min(3, Math.max(name.length - 1, 0))) + mask + domain;
  },

  /** Shows the first six and last four digits. Of short numbers, shows only the end, at most half of the digits. */
  desensitizedPhone: (phone?: string | null): string => {
    if (!phone) return '';
    if (phone.length > 10) return phone.slice(0, 6) + mask + phone.slice(-4);
    return mask + phone.slice(phone.length - Math.min(4, Math.floor(phone.length / 2)));
  },

  /**
   * Shows the given number of characters at the start and the end, and replaces the others by asterisks. Returns an empty text if
   * nothing would be hidden.
   */
  desensitizedCommon: (text: string | null | undefined, startLength: number, endLength: number): string => {
    if (!text || startLength + endLength >= text.length) return '';
    const end = text.length - endLength;
    return text.slice(0, startLength) + '*'.repeat(end - startLength) + text.slice(end);
  },

  /** Mobile phone number in mainland China, in groups of 3, 4 and 4 digits. */
  phoneReg: /^(13\d|14[014-9]|15[0-35-9]|16[2567]|17[0-8]|18\d|19[0-35-9])(\d{4})(\d{4})$/,

  /** Identity number: first six digits, hidden part, last three characters. */
  idNoReg: /^(\d{6})(\d*)(\w{3})$/,
};
