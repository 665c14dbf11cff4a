import { ThirdAccountType } from '../../verification/vocabulary/ThirdAccountType';
import { isOffered } from './requestProof';
import { ThirdSignButtonComponent } from './ThirdSignButtonComponent';

/** The ways in through outside accounts, as far as the build has the settings for them. */
export const OutsideEntrances = ({ isSignUp }: { isSignUp: boolean }) =>
  Object.values(ThirdAccountType)
    .filter(isOffered)
    .map((type) => <ThirdSignButtonComponent key={type} type={type} isSignUp={isSignUp} />);
