/*
 * Turns each value of `ContactType` into a choice titled with the value itself, except `Others`,
 * whose title is translated.
 */
import { useStr } from '@/base/texts/translate';
import { ContactType } from './ContactType';

export interface ContactChoice {
  id: ContactType;
  title: string;
}

export const useContactTypeList = (): ContactChoice[] => {
  const st = useStr();
  return Object.values(ContactType).map((id) => ({
    id,
    title: id === ContactType.Others ? st('dual_v2_coin_fm_details_other') : id,
  }));
};
