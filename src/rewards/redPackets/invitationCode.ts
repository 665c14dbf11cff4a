import { map } from 'rxjs';
import { useAccountInfo } from '@/account/state/accountHooks';
import { useStr } from '@/base/texts/translate';
import { defineRecord } from '@/network/answer/fields';
import { useQuery } from '@/network/query/useQuery';
import { question } from '@/network/request/ask';
import { useShareCodeList } from '@/rewards/referrals/rebates';
import { chosenName, face, packetsKey, packetUrl } from './packets';
import { isUnknownInvitation, reasonOf } from './refusals';

const readOwner = defineRecord({ sender_name: chosenName, sender_avatar: face });

/** Loads the owner of an invitation code. */
const codeOwner = (code: string) => ({
  key: [...packetsKey, 'codeOwner', code],
  ask: () =>
    question(packetUrl('invitation_code_owner'), { invitation_code: code }).pipe(
      map((answer) => ({ code, ...readOwner(answer) })),
    ),
  enabled: code !== '',
});

/** The owner of a code, or the reason why there is none. */
export const useFetchCodeOwnerInfo = (code: string) => {
  const st = useStr();
  const { data: info, isLoading: loading, error } = useQuery(codeOwner(code));
  return {
    loading,
    info,
    problem: error ? reasonOf(st, error, { invitationCode: code }) : undefined,
    isWrong: isUnknownInvitation(error),
  };
};

/** The user's own invitation codes, the default one first. */
export const useInvitationCodes = (): string[] => {
  const { referralCode } = useAccountInfo();
  const { shareCodeList = [] } = useShareCodeList();
  const codes = shareCodeList.flatMap(({ share_code }) => share_code || []);
  return [...new Set([...(referralCode ? [referralCode] : []), ...codes])];
};
