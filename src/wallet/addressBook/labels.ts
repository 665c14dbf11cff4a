// What users call their saved addresses. The label of an internal account also holds its UID.

/** Stands in the labels of internal accounts only: nobody can type it. */
const mark = '\u2063';
const internalLabel = new RegExp(`^${mark}(.*) ?UID (\\S+)$`, 's');

/** A label as a user may give it: it never reads as an internal account. */
export const plainLabel = (text: string) => text.replaceAll(mark, '').trim();

export const formatInternalAccountTag = (remark: string, uid: string): string =>
  `${mark}${remark && `${plainLabel(remark)} `}UID ${uid.trim()}`;

/** The remark and the UID of an internal account; nothing for the label of an address. */
export const parseInternalAccountTag = (label: string): { remark: string; uid: string } | undefined => {
  const [, remark, uid] = internalLabel.exec(label) ?? [];
  return remark === undefined || uid === undefined ? undefined : { remark: remark.trim(), uid };
};

const longestLabel = 50;
export const checkMaxLength = (label: string): boolean => label.length <= longestLabel;
