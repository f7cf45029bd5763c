// People who buy here.
const families = ['王', '李', '张', '刘', '陈', '杨', '赵', '黄', '周', '吴'];
const givenNames = ['伟', '芳', '娜', '敏', '静', '磊', '洋', '艳'];
export const customers = families.flatMap((family, at) =>
  givenNames.map((name, n) => ({
    id: `c${at * givenNames.length + n + 1}`,
    name: n === 7 ? ' ' : family + name, // some gave no name
    phone: `139${String(at * givenNames.length + n + 1).padStart(8, '0')}`,
  })),
);
