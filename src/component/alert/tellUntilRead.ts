import { $st } from '@/base/texts/translate';
import { alertWith, tell } from './ask';
import { inDialog } from './places';

/** Says what nobody may miss: it stays until it is read. A newer one about the same takes its place. */
export const tellUntilRead = (content: string, about: string) =>
  tell(inDialog, alertWith({ content }, [{ name: $st('button_ok'), answer: () => {} }]), { kind: about });
