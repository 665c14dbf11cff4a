const hidden = '****';

/** Masks addresses and numbers, so that only their owner recognises them. */
export const Desensitized = {
  /** Shows the start of the name and the domain, such as "ali****@example.com". Hides at least one character. */
  desensitizedEmail: (email?: string | null): string => {
    if (!email) return '';
    const at = email.indexOf('@');
    const name = at < 0 ? email : email.slice(0, at);
    const domain = at < 0 ? '' : email.slice(at);
    return name.slice(0, Math.min(3, Math.max(name.length - 1, 0))) + hidden + domain;
  },

  /** Shows the first six and last four digits. Of short numbers, shows only the end, at most half of the digits. */
  desensitizedPhone: (phone?: string | null): string => {
    if (!phone) return '';
    if (phone.length > 10) return phone.slice(0, 6) + hidden + phone.slice(-4);
    return hidden + phone.slice(phone.length - Math.min(4, Math.floor(phone.length / 2)));
  },

  /** Shows the given number of characters at the start and the end, and replaces the others by asterisks. */
  desensitizedCommon: (text: string | null | undefined, head: number, tail: number): string => {
    if (!text || head + tail >= text.length) return '';
    const end = text.length - tail;
    return text.slice(0, head) + '*'.repeat(end - head) + text.slice(end);
  },

  /** Mobile phone number in mainland China, in groups of 3, 4 and 4 digits. */
  phoneReg: /^(13\d|14[014-9]|15[0-35-9]|16[2567]|17[0-8]|18\d|19[0-35-9])(\d{4})(\d{4})$/,

  /** Identity number: first six digits, hidden part, last three characters. */
  idNoReg: /^(\d{6})(\d*)(\w{3})$/,
};
