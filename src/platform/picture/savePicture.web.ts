/** Downloads a picture. Data URLs can contain its file name. Returns true, as browsers need no permission for this. */
export const savePicture = async (address: string): Promise<boolean> => {
  const link = document.createElement('a');
  link.href = address;
  const name = /^data:[^,]*;name=([\w-]+)/.exec(address)?.[1];
  link.download = `${name ?? 'velkor'}.jpg`;
  link.click();
  return true;
};
