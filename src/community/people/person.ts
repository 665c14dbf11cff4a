import { type Data, flag, toOptionalText } from '@/network/answer/fields';
import { avatarAddress } from '@/network/host/avatarAddress';

/** Author of public texts. Never falls back to an e-mail address or phone number as the name. */
export interface Person {
  id: string;
  name: string;
  avatar?: string;
  isExpert: boolean;
}

/** `id` is a separate parameter, as its field has a different name in each record. */
export const toPerson = ({ nickname, head_path, is_kol }: Data, id: unknown): Person => ({
  id: toOptionalText(id) ?? '',
  name: toOptionalText(nickname) ?? '',
  avatar: avatarAddress(toOptionalText(head_path)),
  isExpert: flag().read(is_kol),
});
