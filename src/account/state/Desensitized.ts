const hidden = '****';

/** Texts that tell a user which account is meant, and nobody else the whole of it. */
export const Desensitized = {
  /** The first letters of the name, and the domain: "ali****@example.com". At least one letter stays hidden. */
  desensitizedEmail: (email?: string | null): string => {
    if (!email) return '';
    const at = email.indexOf('@');
    const name = at < 0 ? email : email.slice(0, at);
    const domain = at < 0 ? '' : email.slice(at);
    return name.slice(0, Math.min(3, Math.max(name.length - 1, 0))) + hidden + domain;
  },

  /** The first six and the last four digits; of a short number only the end, and never more than half. */
  desensitizedPhone: (phone?: string | null): string => {
    if (!phone) return '';
    if (phone.length > 10) return phone.slice(0, 6) + hidden + phone.slice(-4);
    return hidden + phone.slice(phone.length - Math.min(4, Math.floor(phone.length / 2)));
  },

  /** As many characters at both ends as are asked for, and a star for each between them. */
  desensitizedCommon: (text: string | null | undefined, head: number, tail: number): string => {
    if (!text || head + tail >= text.length) return '';
    const end = text.length - tail;
    return text.slice(0, head) + '*'.repeat(end - head) + text.slice(end);
  },

  /** A mobile number of mainland China, in groups of three, four and four digits. */
  phoneReg: /^(13\d|14[014-9]|15[0-35-9]|16[2567]|17[0-8]|18\d|19[0-35-9])(\d{4})(\d{4})$/,

  /** An identity number: its first six digits, what may be hidden, and its last three characters. */
  idNoReg: /^(\d{6})(\d*)(\w{3})$/,
};
