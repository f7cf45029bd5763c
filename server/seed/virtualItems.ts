// Goods that are ordered by one name and delivered as what there is. Only data.
interface Virtual {
  id: string;
  /** Names of the goods, and how much of each stands for one of the virtual item. */
  actual: Readonly<Record<string, number>>;
}
export const virtualItems: readonly Virtual[] = [{ id: 'vi1', actual: { 小白菜: 1, 西兰花: 0.5 } }];
