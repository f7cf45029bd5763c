/** By what the phone apps of banks are opened; a bank's branches have its name in theirs. */
export const bankApps: Readonly<Record<string, string>> = {
  工商银行: 'com.icbc.iphoneclient://',
  农业银行: 'bankabc://',
  建设银行: 'ccbmobilebank://',
  招商银行: 'cmbmobilebank://',
};
