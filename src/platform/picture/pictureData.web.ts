/** Returns the Base64 content of a rendered picture. Browsers render to a data URL, which has it after the comma. */
export const pictureData = async (dataUrl: string): Promise<string> =>
  dataUrl.slice(dataUrl.indexOf(',') + 1);
