import { requiredCodesOf } from '@/account/screens/verify/step/stepRequirements';

/** Despite its name, this isn't a hook. */
export const useRequireInfo = requiredCodesOf;
