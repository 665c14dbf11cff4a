import type { ComponentType } from 'react';
import { useAccountInfoUserId } from '@/account/state/accountHooks';
import { AccountFormPage } from '@/account/views/AccountFormPage';
import { type PlainMessageId, useStr } from '@/base/texts/translate';
import { FormScope } from '@/component/form/FormScope';

/** Creates a page that is reset when the user changes, and stays empty for guests. */
export const forSignedIn = (title: PlainMessageId, Content: ComponentType) =>
  function PageForUser() {
    const st = useStr();
    const userId = useAccountInfoUserId();
    if (!userId) return <AccountFormPage title={st(title)}>{null}</AccountFormPage>;
    return (
      <FormScope key={userId}>
        <Content />
      </FormScope>
    );
  };
