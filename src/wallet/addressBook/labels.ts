// Labels of saved addresses. Internal accounts are those of other users of the exchange; their labels also contain the UID.

/** Invisible character that starts the labels of internal accounts. It is removed from typed labels. */
const internalMark = '\u2063';
const internalLabel = new RegExp(`^${internalMark}(.*) ?UID (\\S+)$`, 's');

/** Cleans a typed label, so that it can't be read as an internal account. */
export const plainLabel = (text: string) => text.replaceAll(internalMark, '').trim();

export const formatInternalAccountTag = (remark: string, uid: string): string =>
  `${internalMark}${remark && `${plainLabel(remark)} `}UID ${uid.trim()}`;

/** Remark and UID of an internal account; `undefined` for labels of other addresses. */
export const parseInternalAccountTag = (label: string): { remark: string; uid: string } | undefined => {
  const [, remark, uid] = internalLabel.exec(label) ?? [];
  return remark === undefined || uid === undefined ? undefined : { remark: remark.trim(), uid };
};

const maxLength = 50;
export const checkMaxLength = (label: string): boolean => label.length <= maxLength;
