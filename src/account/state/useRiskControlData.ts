import { of } from 'rxjs';

const riskData = { calcEnvSign: () => of(0), calcEnvData: () => of('') };

/** Device data for forms that send none. */
export const useRiskControlData = () => riskData;
