import { useState } from 'react';
import { ScrollView, View } from 'react-native';
import { Header, HeaderBack } from '@/components';
import { useAppNavigation } from '@/core/navigation';
import { success } from '@/core/server/http';
import {
  ActionFooter,
  BranchSalePrice,
  Button,
  ButtonGroup,
  Card,
  CardFooterNotes,
  Check,
  DatePickerItem,
  DropDown,
  Filter,
  GoodsView,
  HeaderOperators,
  HeaderRight,
  IconFont,
  ImagesGallery,
  InputItem,
  Label,
  ListItem,
  LotNumber,
  Modal,
  ModalInputItem,
  Money,
  NoData,
  NumberInputItem,
  OrderFid,
  Page,
  PickerItem,
  Popup,
  Price,
  Result,
  SubmitFooter,
  SwitchItem,
  Text,
  Toast,
  useRequest,
  WhiteSpace,
} from '@/vesko';
import { names } from '@/vesko/IconFont';

const stores = ['常温仓', '冷藏仓', '冷冻仓'].map((label) => ({ label, value: label }));
const picture = `data:image/svg+xml,${encodeURIComponent('<svg xmlns="http://www.w3.org/2000/svg" width="200" height="200"><rect width="200" height="200" fill="#8FB4F9"/></svg>')}`;

/** Every piece of the kit of the bridge documents. */
export function HousePage() {
  const { goBack } = useAppNavigation();
  const [value, setValue] = useState({ store: '', day: '2026-12-22', count: '12.5', on: true, price: '86.4' });
  const set = (change: Partial<typeof value>) => setValue({ ...value, ...change });
  const [popup, setPopup] = useState(false);
  const { run } = useRequest(() => new Promise((done) => setTimeout(() => done(success({ data: 1 })), 800)), {
    onSuccess: () => Toast.success('已保存', 1, undefined, false),
  });
  const ask = () =>
    Modal.alert('提示', '新建单据会清除未完成的单据，请确认是否继续？', [{ text: '取消' }, { text: '确定' }]);
  return (
    <Page name="house">
      <Header
        title="桥接单据组件"
        bottomBorder
        left={<HeaderBack onPress={goBack} />}
        right={
          <HeaderOperators
            actions={[
              { title: '新增', onPress: ask },
              { title: '清空', disabled: true },
            ]}
          />
        }
      />
      <ScrollView>
        <Card
          size="lg"
          header="YH20261222000318"
          footer={<CardFooterNotes value="早 6 点前送达后门，冷链车到店后请先测温再卸货" />}
        >
          <OrderFid>PS20261222000318</OrderFid>
          <Price price={12.5} unit="箱" policyPrice={10.456} />
          <Money price="1,284,603.50" />
          <BranchSalePrice itemPrice="0.1" itemNum="3" itemUnit="箱" />
          <LotNumber number="20261222-A" />
        </Card>
        <WhiteSpace />
        {['warning', 'success', 'process', 'error', 'danger', 'disabled'].map((type) => (
          <ListItem key={type} extra={<Label type={type}>待审核</Label>} onPress={ask}>
            <Text size="h3" color="dark">
              文三路旗舰店
            </Text>
          </ListItem>
        ))}
        <WhiteSpace />
        <PickerItem title="调入仓库" required data={stores} value={value.store} onChange={(store) => set({ store })} />
        <DatePickerItem title="配送日期" value={value.day} onChange={(day) => set({ day })} />
        <DatePickerItem title="时间" mode="time" value="08:30" disabled />
        <InputItem title="申请备注" placeholder="填写申请备注" maxLength={125} />
        <NumberInputItem title="数量" value={value.count} onChangeText={(count) => set({ count })} />
        <ModalInputItem title="单价" value={value.price} onChangeText={(price) => set({ price })} />
        <SwitchItem title="允许负库存" value={value.on} onValueChange={(on) => set({ on })} />
        <ListItem title="门店" extra={<DropDown data={stores} value="冷藏仓" />} />
        <WhiteSpace />
        <GoodsView
          itemName="有机上海青（基地直采，精选净菜）"
          itemSpec="300g/袋 · 20 袋/箱"
          extra={['条码：6907992513560']}
          newFlag
          mandatory
          recommend
        >
          <Check checked label="青菜" onChange={() => undefined} />
        </GoodsView>
        <View style={{ padding: 16, gap: 12, backgroundColor: '#fff' }}>
          <Button shadow onPress={() => void run()}>
            保存
          </Button>
          <View style={{ flexDirection: 'row', flexWrap: 'wrap', gap: 10, alignItems: 'center' }}>
            <Button size="sm" type="ghost" onPress={() => setPopup(true)}>
              弹层
            </Button>
            <Button size="sm" type="error" onPress={() => Modal.error('门店未绑定')}>
              错误
            </Button>
            <Button size="sm" type="warning" onPress={() => Modal.prompt('批次', Toast.info, '', '请输入批次')}>
              输入
            </Button>
            <Button size="xs">小</Button>
            <Button size="xs" disabled>
              不可用
            </Button>
            <HeaderRight amount={3}>
              <IconFont name="ring" size={22} color="#333" />
            </HeaderRight>
          </View>
          <View style={{ flexDirection: 'row', flexWrap: 'wrap', gap: 8 }}>
            {names.map((name) => (
              <IconFont key={name} name={name} size={22} color="#333" />
            ))}
          </View>
          <ImagesGallery images={[1, 2].map((id) => ({ id, url: picture }))} onRemove={() => Toast.info('删除')} />
        </View>
        <ButtonGroup
          actions={[
            { text: '拒绝', type: 'error' },
            { text: '审核', type: 'primary' },
          ]}
        />
        <Filter
          data={[
            { key: 'state', label: '状态', group: stores },
            { key: 'stores', label: '仓库', group: stores },
          ]}
          value={{ stores: [] }}
        />
        <NoData />
      </ScrollView>
      <ActionFooter
        money="1,284.50"
        count="12"
        amount="38,620.5"
        actions={[{ text: '保存', type: 'warning' }, null, { text: '审核', type: 'primary', disabled: true }]}
      />
      <SubmitFooter itemCount={12} totalCount="38.5" totalPrice="1,284.50" onSubmit={ask} />
      <Popup
        visible={popup}
        title="仓库"
        onClose={() => setPopup(false)}
        footer={<Button onPress={() => setPopup(false)}>关闭</Button>}
      >
        {stores.map(({ label }) => (
          <ListItem key={label} title={label} onPress={() => setPopup(false)} />
        ))}
      </Popup>
    </Page>
  );
}

/** The page after an operation of the bridge documents. */
export function OutcomePage({ type = 'success' }: { type?: string }) {
  const { goBack } = useAppNavigation();
  const actions = [
    { text: '返回', onPress: goBack },
    { text: '继续', onPress: goBack },
  ];
  return (
    <Result type={type} title={type === 'success' ? '提交成功' : '提交失败'} message="单据已提交" actions={actions} />
  );
}
