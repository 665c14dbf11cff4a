import { firstValueFrom } from 'rxjs';
import { RebateApi } from '@/rewards/referrals/rebateRequests';
import { createShareCode, updateShareCode } from '@/rewards/referrals/shareCodes';
import { type AreaTrials, type StartTrial, submit } from './trialsForTests';

// In each trial, a user opens a form on one device, another device changes the same record, and then the user confirms the form.
// After the changes in `outdatedBy`, nothing may be sent, as the user relied on the old value. After those in `keeps`, the form is
// sent, but must not overwrite the new value.

const changeCode: StartTrial = async () => {
  // Parts of the trading fee that invited users get back: `param_ratio` for spot, `prep_param_ratio` for futures.
  const created = await createShareCode({ remark: 'Club', param_ratio: '0.01', prep_param_ratio: '0.01' });
  if (created.status !== 'accepted') throw new Error('There is no code', { cause: created });
  const readCode = async () => {
    const codes = await firstValueFrom(RebateApi().shareCodeListGet());
    const code = codes.find(({ share_code }) => share_code === created.reply.share_code);
    if (!code) throw new Error('The code is gone');
    return code;
  };
  const settingsOf = ({ remark, param_ratio, prep_param_ratio }: Awaited<ReturnType<typeof readCode>>) => ({
    remark,
    param_ratio: Number(param_ratio),
    prep_param_ratio: Number(prep_param_ratio),
  });
  /** Opens the form with the current shares, and returns the function that submits it. */
  const change = async (chosen: { param_ratio?: string; prep_param_ratio?: string }) => {
    const seen = await readCode();
    const { param_ratio, prep_param_ratio } = seen;
    return () => updateShareCode(seen, { param_ratio, prep_param_ratio, ...chosen });
  };
  const updateName = async (remark: string) => updateShareCode(await readCode(), { remark });
  return {
    open: () => change({ param_ratio: '0.02' }),
    read: async () => settingsOf(await readCode()),
    expected: (before) => ({ ...before, param_ratio: 0.02 }),
    outdatedBy: {
      'the same rate': () => submit(change({ param_ratio: '0.03' })),
      // The form sends both rates, so it would overwrite this one with its old value.
      'another rate': () => submit(change({ prep_param_ratio: '0.03' })),
    },
    keeps: { 'the name': () => updateName('Team') },
  };
};

/** `undefined`: the change relies on no displayed values. */
export const rewardsTrials: AreaTrials<'rewards'> = {
  'rewards.changeCode': changeCode,
  'rewards.collect': undefined,
  'rewards.createCode': undefined,
  'rewards.openPacket': undefined,
  'rewards.register': undefined,
  'rewards.sendPacket': undefined,
};
