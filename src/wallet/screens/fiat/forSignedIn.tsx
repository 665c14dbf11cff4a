import type { ComponentType } from 'react';
import { useAccountInfoUserId } from '@/account/state/accountHooks';
import { AccountFormPage } from '@/account/views/AccountFormPage';
import { type PlainMessageId, useStr } from '@/base/texts/translate';

/** A page that begins anew with each user, and asks for nothing before there is one. */
export const forSignedIn = (title: PlainMessageId, Content: ComponentType) =>
  function PageForUser() {
    const st = useStr();
    const userId = useAccountInfoUserId();
    return userId ? <Content key={userId} /> : <AccountFormPage title={st(title)}>{null}</AccountFormPage>;
  };
